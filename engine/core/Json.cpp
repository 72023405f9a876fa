/*
 * Turns JSON text into a Value and a Value into JSON text. For reading, the parser reports each
 * piece to a Builder, which keeps the unfinished containers on a stack and hands each finished one
 * to the container around it. For writing, a json tree is built by recursion and then printed.
 */
#include "engine/core/Json.h"

#include <nlohmann/json.hpp>
#include <utility>

namespace engine {
namespace {

using nlohmann::json;

constexpr int kMaxDepth = 100;

/// Puts the value together while the text is read. What lies deeper than any honest sender nests is left out.
class Builder : public nlohmann::json_sax<json> {
 public:
  // Stays nothing until the outermost value is complete.
  Value result;

  bool null() override { return add({}); }
  bool boolean(bool flag) override { return add(flag); }
  bool number_integer(number_integer_t number) override { return add(number); }
  bool number_unsigned(number_unsigned_t number) override {
    // Numbers above 2^63-1 become real and may be rounded: 18446744073709551615 turns into about
    // 1.8446744073709552e19.
    return add(std::in_range<std::int64_t>(number) ? Value(number) : Value(static_cast<double>(number)));
  }
  bool number_float(number_float_t number, const string_t& /*text*/) override { return add(number); }
  bool string(string_t& text) override { return add(std::move(text)); }
  bool binary(binary_t& /*bytes*/) override { return false; }

  bool start_object(std::size_t /*size*/) override { return begin(); }
  bool start_array(std::size_t /*size*/) override { return begin(); }
  bool key(string_t& name) override {
    // Below the limit the top part belongs to an outer container; naming it there would make a
    // list at level 100 treat its later items as fields.
    if (depth_ <= kMaxDepth) parts_.back().name = std::move(name);
    return true;
  }
  bool end_object() override {
    return end([](Part& part) { return Value(std::move(part.record)); });
  }
  bool end_array() override {
    return end([](Part& part) { return Value(std::move(part.list)); });
  }
  bool parse_error(std::size_t /*place*/, const std::string& /*token*/,
                   const json::exception& /*error*/) override {
    return false;
  }

 private:
  /// A list or a record that isn't complete yet.
  struct Part {
    Value::List list;
    Value::Record record;
    // Stays set after the first key, even once moved from, and so tells a record from a list.
    std::optional<std::string> name;  // of a record's next field
  };

  bool add(Value value) {
    if (depth_ > kMaxDepth) return true;
    if (parts_.empty()) {
      result = std::move(value);
    } else if (Part& part = parts_.back(); !part.name) {
      // A null item is kept, so the items after it keep their positions.
      part.list.push_back(std::move(value));
    } else if (!value.isNothing()) {
      // Of two fields with the same name, the later one that isn't null stays.
      part.record.insert_or_assign(std::move(*part.name), std::move(value));
    }
    return true;
  }
  bool begin() {
    // The depth counts on past the limit although no part is added, so that each end still matches
    // its begin.
    if (++depth_ <= kMaxDepth) parts_.emplace_back();
    return true;
  }
  template <class Finish>
  bool end(Finish finish) {
    // Compared before it is lowered: a container at level 101 ends without touching the stack and
    // leaves no entry in its parent.
    if (depth_-- > kMaxDepth) return true;
    Value whole = finish(parts_.back());
    // The part must go before add runs, which puts the whole into the new top of the stack.
    parts_.pop_back();
    return add(std::move(whole));
  }

  int depth_ = 0;
  std::vector<Part> parts_;
};

json toJson(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::Boolean:
      return value.toBool();
    case Value::Kind::Whole:
      return value.toInt();
    case Value::Kind::Real:
      return value.toReal();
    case Value::Kind::Text:
      return value.toText();
    case Value::Kind::List: {
      json list = json::array();
      for (const Value& item : value.items()) list.push_back(toJson(item));
      return list;
    }
    case Value::Kind::Record: {
      json record = json::object();
      for (const auto& [name, field] : value.fields()) record[name] = toJson(field);
      return record;
    }
    // Nothing and objects are written as null.
    default:
      return nullptr;
  }
}

}  // namespace

std::optional<Value> readJson(std::string_view text) {
  Builder builder;
  constexpr bool kWithoutRest = false;
  if (!json::sax_parse(text, &builder, json::input_format_t::json, kWithoutRest)) return std::nullopt;
  return std::move(builder.result);
}

std::string writeJson(const Value& value) {
  // No indentation, and characters beyond ASCII stay as they are. Broken UTF-8 is replaced; the
  // default handler would throw.
  return toJson(value).dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace engine
