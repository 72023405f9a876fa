/*
 * Holds one piece of data of changing kind and converts, prints, compares and edits it. Lists and
 * records sit behind shared pointers, so copying a Value is cheap, and set and add first make the
 * content their own. Getters don't fail on the wrong kind: they give the caller's default or a
 * shared empty constant.
 */
#include "engine/core/Value.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

template class std::vector<engine::Value>;

namespace engine {
namespace {

// Getters return references to these when there is nothing to refer to.
const Value kNothing;
const std::string kNoText;
const Value::List kNoItems;
const Value::Record kNoFields;

constexpr double kWholeLimit = 9223372036854775808.0;  // 2^63

// The upper bound is excluded because 2^63 is one more than the largest whole number. NaN fails
// the first comparison, infinity the range.
bool fitsWhole(double number) {
  return std::trunc(number) == number && number >= -kWholeLimit && number < kWholeLimit;
}

/// The content alone, so that writing to this copy leaves the others as they are.
template <class T>
T& unshared(std::shared_ptr<T>& content) {
  // Copies one level only; lists and records inside stay shared until they are changed themselves.
  if (content.use_count() > 1) content = std::make_shared<T>(*content);
  return *content;
}

}  // namespace

Value::Value() = default;
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value::Value(Kind kind, std::int64_t number) {
  // A boolean keeps just whether the number is zero; with another kind it is stored as a whole
  // number.
  if (kind == Kind::Boolean) {
    data_ = number != 0;
  } else {
    data_ = number;
  }
}

Value::Value(double number) : data_(number) {}
// The pointer must not be null.
Value::Value(const char* text) : data_(std::string(text)) {}
Value::Value(std::string_view text) : data_(std::string(text)) {}
Value::Value(std::string text) : data_(std::move(text)) {}
Value::Value(List list) : data_(std::make_shared<List>(std::move(list))) {}
Value::Value(Record record) : data_(std::make_shared<Record>(std::move(record))) {}
Value::Value(Object* object) : data_(Weak<Object>(object)) {}

// The kind is the position in the variant, so the order of Kind and of the variant's types must
// stay the same.
Value::Kind Value::kind() const { return static_cast<Kind>(data_.index()); }

Object* Value::object() const {
  const auto* object = std::get_if<Weak<Object>>(&data_);
  return object ? object->get() : nullptr;
}

bool Value::toBool(bool otherwise) const {
  const auto* flag = std::get_if<bool>(&data_);
  return flag ? *flag : otherwise;
}

// Cuts toward zero: -2.7 gives -2. NaN, reals out of range and other kinds, text included, give
// the default.
std::int64_t Value::toWhole(std::int64_t otherwise) const {
  if (const auto* whole = std::get_if<std::int64_t>(&data_)) return *whole;
  if (const auto* real = std::get_if<double>(&data_)) {
    const double cut = std::trunc(*real);
    if (fitsWhole(cut)) return static_cast<std::int64_t>(cut);
  }
  return otherwise;
}

double Value::toReal(double otherwise) const {
  if (const auto* whole = std::get_if<std::int64_t>(&data_)) return static_cast<double>(*whole);
  if (const auto* real = std::get_if<double>(&data_)) return *real;
  return otherwise;
}

// The reference points into this value and ends when it changes or dies.
const std::string& Value::toText() const& {
  const auto* text = std::get_if<std::string>(&data_);
  return text ? *text : kNoText;
}

// Numbers pass unchanged; text must be a number from end to end apart from blanks. "12" gives a
// whole number and "1.5" a real one, because the first attempt stops at the point. "12px", "+5"
// and empty text give nothing.
Value Value::toNumber() const {
  if (isNumber()) return *this;
  constexpr std::string_view kBlanks = " \t\r\n";
  std::string_view text = toText();
  // For text of blanks alone the search finds nothing, and the smaller of the two values, the
  // size, removes everything. In the next line npos + 1 wraps to 0, so nothing more is cut.
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  text.remove_suffix(text.size() - (text.find_last_not_of(kBlanks) + 1));
  const char* end = text.data() + text.size();
  std::int64_t whole = 0;
  if (auto read = std::from_chars(text.data(), end, whole); read.ec == std::errc() && read.ptr == end) {
    return whole;
  }
  double real = 0;
  if (auto read = std::from_chars(text.data(), end, real); read.ec == std::errc() && read.ptr == end) {
    if (std::isfinite(real)) return real;  // "nan" and "inf" are words
  }
  return {};
}

std::string Value::print() const {
  switch (kind()) {
    case Kind::Boolean:
      return toBool() ? "true" : "false";
    case Kind::Whole:
      return fmt::to_string(toInt());
    case Kind::Real:
      // 3.0 prints as "3". Fourteen digits hide rounding noise: 0.1 + 0.2 prints as 0.3.
      return fitsWhole(toReal()) ? fmt::to_string(toInt()) : fmt::format("{:.14g}", toReal());
    case Kind::Text:
      return toText();
    case Kind::List:
      return fmt::format("<list of {}>", size());
    case Kind::Record:
      return fmt::format("<record of {}>", size());
    case Kind::Object:
      return "<object>";
    case Kind::Nothing:
      break;
  }
  return {};
}

const Value::List& Value::items() const& {
  const auto* list = std::get_if<std::shared_ptr<List>>(&data_);
  return list ? **list : kNoItems;
}

const Value::Record& Value::fields() const& {
  const auto* record = std::get_if<std::shared_ptr<Record>>(&data_);
  return record ? **record : kNoFields;
}

// At least one of the two is empty, so the sum is the size of the one that is there, and 0 for
// other kinds.
std::size_t Value::size() const { return items().size() + fields().size(); }

bool Value::has(std::string_view field) const { return fields().contains(field); }

// Looking up a missing field doesn't create it.
const Value& Value::operator[](std::string_view field) const& {
  const auto found = fields().find(field);
  return found == fields().end() ? kNothing : found->second;
}

// Counts from 0; an index outside the list gives nothing.
const Value& Value::entry(std::int64_t index) const {
  const List& list = items();
  return index >= 0 && static_cast<std::size_t>(index) < list.size() ? list[static_cast<std::size_t>(index)]
                                                                     : kNothing;
}

// Anything but a record is thrown away first, a list too. The new value comes in as a copy, so a
// record can be put into itself: the copy shares the content, which makes unshared split it, and
// no cycle arises.
Value& Value::set(std::string_view field, Value value) {
  if (!isRecord()) data_ = std::make_shared<Record>();
  Record& record = unshared(std::get<std::shared_ptr<Record>>(data_));
  // Setting nothing removes the field, and has then gives false.
  if (value.isNothing()) {
    if (const auto found = record.find(field); found != record.end()) record.erase(found);
  } else {
    record.insert_or_assign(std::string(field), std::move(value));
  }
  return *this;
}

// Replaces anything but a list with a new one, then works like set.
Value& Value::add(Value value) {
  if (!isList()) data_ = std::make_shared<List>();
  unshared(std::get<std::shared_ptr<List>>(data_)).push_back(std::move(value));
  return *this;
}

bool Value::operator==(const Value& other) const {
  if (isNumber() && other.isNumber()) {
    // Whole numbers are compared as such, because as reals 2^53 and 2^53 + 1 would be equal. A
    // whole and a real number can be equal: 1 and 1.0 are.
    if (kind() == Kind::Whole && other.kind() == Kind::Whole) return toInt() == other.toInt();
    return toReal() == other.toReal();
  }
  if (kind() != other.kind()) return false;
  switch (kind()) {
    case Kind::Boolean:
      return toBool() == other.toBool();
    case Kind::Text:
      return toText() == other.toText();
    case Kind::List:
      // Compares item by item, which leads back here for nested values.
      return items() == other.items();
    case Kind::Record:
      return fields() == other.fields();
    case Kind::Object:
      return toObject<Object>() == other.toObject<Object>();
    // Just the kind Nothing is left, and two of these are equal.
    default:
      return true;
  }
}

}  // namespace engine
