/*
 * Turns values into MessagePack and back. On the way out `addValue` goes down through lists and
 * records, while `addFlat` sends just the plain values they hold. On the way in the library parses
 * the bytes and calls a `Builder`, which gathers open lists and maps on a stack until the
 * outermost value is complete. `take` and `takeExact` differ in the largest whole number they let
 * through, and both move the caller's view past what they read.
 */
#include "lib/protocol/Packing.h"

#define MSGPACK_NO_BOOST
#include <algorithm>
#include <cmath>
#include <limits>
#include <msgpack.hpp>
#include <vector>

using engine::Value;

namespace packing {
namespace {

constexpr std::size_t kMaxDepth = 32;
constexpr std::int64_t kLargestAmount = 1LL << 53;  // up to here a double is exact

struct Output {
  std::string& bytes;
  void write(const char* data, std::size_t size) { bytes.append(data, size); }
};
using Packer = msgpack::packer<Output>;

void addReal(Packer& packer, double number) {
  constexpr double kEnd = 0x1p64;
  const bool isWhole = std::trunc(number) == number;
  // Whole numbers go out as integers, so 3.0 takes one byte rather than nine. The limits keep the
  // casts defined: 2^64 itself is out, -2^63 is in, and infinities and NaN end up as doubles.
  if (isWhole && number >= 0 && number < kEnd) {
    packer.pack_uint64(static_cast<std::uint64_t>(number));
  } else if (isWhole && number < 0 && number >= -kEnd / 2) {
    packer.pack_int64(static_cast<std::int64_t>(number));
  } else {
    packer.pack_double(number);
  }
}

void addText(Packer& packer, const std::string& text) {
  const auto size = static_cast<std::uint32_t>(text.size());
  // The older raw form has no 8-bit length: texts of 32 to 255 bytes get a 16-bit one.
  packer.pack_v4raw(size);
  packer.pack_v4raw_body(text.data(), size);
}

void addValue(Packer& packer, const Value& value) {
  switch (value.kind()) {
    case Value::Kind::Boolean:
      value.toBool() ? packer.pack_true() : packer.pack_false();
      break;
    case Value::Kind::Whole:
      packer.pack_int64(value.toInt());
      break;
    case Value::Kind::Real:
      addReal(packer, value.toReal());
      break;
    case Value::Kind::Text:
      addText(packer, value.toText());
      break;
    case Value::Kind::List:
      packer.pack_array(static_cast<std::uint32_t>(value.size()));
      for (const Value& item : value.items()) addValue(packer, item);
      break;
    case Value::Kind::Record:
      packer.pack_map(static_cast<std::uint32_t>(value.size()));
      for (const auto& [name, field] : value.fields()) {
        addText(packer, name);
        addValue(packer, field);
      }
      break;
    case Value::Kind::Nothing:
    case Value::Kind::Object:
      packer.pack_nil();
      break;
  }
}

void addFlat(Packer& packer, const Value& value) {
  if (value.isList()) {
    // A record with a = 1 and b = [2, nothing, 3] gives 1, 2, 3.
    for (const Value& item : value.items()) addFlat(packer, item);
  } else if (value.isRecord()) {
    for (const auto& [name, field] : value.fields()) addFlat(packer, field);
  } else if (!value.isNothing()) {
    addValue(packer, value);
  }
}

/// Puts together what the library finds, with no number beyond `largest`.
class Builder : public msgpack::null_visitor {
 public:
  explicit Builder(std::int64_t largest) : largest_(largest) {}

  Value result;
  std::string problem = "broken value";

  bool visit_nil() { return put({}); }
  bool visit_boolean(bool flag) { return put(flag); }
  bool visit_positive_integer(std::uint64_t number) {
    // Numbers may reach 2^64 - 1, so the comparison has to come before the cast, which would make
    // those from 2^63 on negative.
    return put(std::cmp_greater(number, largest_) ? largest_ : static_cast<std::int64_t>(number));
  }
  bool visit_negative_integer(std::int64_t number) { return put(std::max(number, -largest_)); }
  bool visit_float32(float number) { return visit_float64(number); }
  bool visit_float64(double number) {
    constexpr double kEnd = kLargestAmount;
    // NaN is taken out first because `std::clamp` would let it through. This limit holds for
    // `takeExact` too.
    return put(std::isnan(number) ? Value() : std::clamp(number, -kEnd, kEnd));
  }
  bool visit_str(const char* text, std::uint32_t size) { return put(std::string(text, size)); }
  bool visit_bin(const char* bytes, std::uint32_t size) { return put(std::string(bytes, size)); }
  // Extension types count as nothing but still take their place, so that the keys and values of a
  // map stay in step.
  bool visit_ext(const char*, std::uint32_t) { return put({}); }

  bool start_array(std::uint32_t) { return open(); }
  // `close` takes the list off the stack first, so `put` adds it to the one around it.
  bool end_array() { return put(close()); }
  bool start_map(std::uint32_t) { return open(); }
  bool end_map() {
    const Value::List pairs = close();
    Value record = Value::Record();
    for (std::size_t i = 0; i + 1 < pairs.size(); i += 2) record.set(pairs[i].print(), pairs[i + 1]);
    return put(record);
  }

  void insufficient_bytes(std::size_t, std::size_t) { problem = "it ends too soon"; }

 private:
  bool put(Value value) {
    if (open_.empty()) {
      result = std::move(value);
    } else {
      open_.back().push_back(std::move(value));
    }
    return true;
  }

  bool open() {
    // The 33rd level is refused: returning false makes the library stop, and `takeWithin` throws
    // with this text.
    if (open_.size() == kMaxDepth) {
      problem = "values nested too deep";
      return false;
    }
    open_.emplace_back();
    return true;
  }

  Value::List close() {
    Value::List items = std::move(open_.back());
    open_.pop_back();
    return items;
  }

  std::int64_t largest_;
  std::vector<Value::List> open_;  // lists, and maps as keys and values in turn
};

Value takeWithin(std::int64_t largest, std::string_view& bytes) {
  Builder builder(largest);
  std::size_t used = 0;
  // Bytes after the first value are no error; `used` says where it ended.
  if (!msgpack::parse(bytes.data(), bytes.size(), used, builder)) throw BrokenPayload(builder.problem);
  bytes.remove_prefix(used);
  return std::move(builder.result);
}

}  // namespace

void add(std::string& bytes, const Value& value) {
  Output output{bytes};
  Packer packer(output);
  addValue(packer, value);
}

std::string flatten(const Value& payload) {
  std::string bytes;
  Output output{bytes};
  Packer packer(output);
  // A payload that is nothing as a whole goes out as nil, whereas an empty list gives no bytes at
  // all.
  if (payload.isNothing()) {
    packer.pack_nil();
  } else {
    addFlat(packer, payload);
  }
  return bytes;
}

Value take(std::string_view& bytes) { return takeWithin(kLargestAmount, bytes); }

Value takeExact(std::string_view& bytes) {
  return takeWithin(std::numeric_limits<std::int64_t>::max(), bytes);
}

}  // namespace packing
