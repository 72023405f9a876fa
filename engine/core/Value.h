#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Object.h"

namespace engine {

/// Data whose shape is only known at run time: decoded frames, event data, stored literals, JSON.
/// Copies share their content until one of them is written to. Reading what is absent or of another kind
/// gives the empty value, never a fault. Temporaries hand out copies, so that loops can run over them.
class Value {
 public:
  using List = std::vector<Value>;
  using Record = std::map<std::string, Value, std::less<>>;
  enum class Kind { Nothing, Boolean, Whole, Real, Text, List, Record, Object };

  // What copies and ends a value stands in the source file: in each file that has values it was a fifth of
  // what there was to compile.
  Value();
  Value(const Value& other);
  Value(Value&& other) noexcept;
  Value& operator=(const Value& other);
  Value& operator=(Value&& other) noexcept;
  ~Value();

  Value(std::nullptr_t) : Value() {}  // NOLINT: every constructor is meant to convert
  template <std::same_as<bool> B>
  Value(B flag) : Value(Kind::Boolean, flag) {}  // NOLINT
  template <std::integral I>
  requires(!std::same_as<I, bool>) Value(I number)
      : Value(Kind::Whole, static_cast<std::int64_t>(number)) {}  // NOLINT
  template <class E>
  requires std::is_enum_v<E> Value(E number)
      : Value(Kind::Whole, static_cast<std::int64_t>(number)) {}  // NOLINT
  Value(double number);                                           // NOLINT
  Value(const char* text);                                        // NOLINT
  Value(std::string_view text);                                   // NOLINT
  Value(std::string text);                                        // NOLINT
  Value(List list);                                               // NOLINT
  Value(Record record);                                           // NOLINT
  Value(Object* object);                                          // NOLINT

  static Value list(std::initializer_list<Value> items) { return List(items); }
  static Value record(std::initializer_list<Record::value_type> fields) { return Record(fields); }

  Kind kind() const;
  bool isNothing() const { return kind() == Kind::Nothing; }
  bool isNumber() const { return kind() == Kind::Whole || kind() == Kind::Real; }
  bool isText() const { return kind() == Kind::Text; }
  bool isList() const { return kind() == Kind::List; }
  bool isRecord() const { return kind() == Kind::Record; }

  bool toBool(bool otherwise = false) const;
  /// A real number is cut to its whole part; one that doesn't fit becomes the nearest that does. An `int`
  /// holds no more than half of what it could, so that nobody has to check before he adds something to it.
  template <std::integral I = std::int64_t>
  I toInt(std::type_identity_t<I> otherwise = 0) const {
    constexpr I kMost = std::numeric_limits<I>::max() / (std::same_as<I, int> ? 2 : 1);
    constexpr I kLeast = std::same_as<I, int> ? -kMost : std::numeric_limits<I>::min();
    const std::int64_t number = toWhole(otherwise);
    if (std::cmp_less(number, kLeast)) return kLeast;
    return std::cmp_greater(number, kMost) ? kMost : static_cast<I>(number);
  }
  /// A member of an enumeration that has all numbers from `first` to `last`, or else `otherwise`.
  template <class E>
  E toEnum(E first, E last, std::type_identity_t<E> otherwise) const {
    const std::int64_t number = toWhole(static_cast<std::int64_t>(otherwise));
    const bool isMember =
        number >= static_cast<std::int64_t>(first) && number <= static_cast<std::int64_t>(last);
    return isMember ? static_cast<E>(number) : otherwise;
  }
  double toReal(double otherwise = 0) const;
  /// The text itself; the empty text for every other kind.
  const std::string& toText() const&;
  std::string toText() && { return std::as_const(*this).toText(); }
  /// The object while it is alive and of this type.
  template <class T>
  T* toObject() const {
    return dynamic_cast<T*>(object());
  }

  /// A number from a number or from a text that is one, blanks around it apart; nothing otherwise.
  Value toNumber() const;
  /// How a person would write it: "3" for 3.0, "true", the text itself; empty for nothing.
  std::string print() const;

  /// The entries of a list; none for every other kind.
  const List& items() const&;
  List items() && { return std::as_const(*this).items(); }
  /// The fields of a record; none for every other kind.
  const Record& fields() const&;
  Record fields() && { return std::as_const(*this).fields(); }
  /// The number of entries or fields.
  std::size_t size() const;
  /// Whether the record has the field, be it empty.
  bool has(std::string_view field) const;

  const Value& operator[](std::string_view field) const&;
  const Value& operator[](const char* field) const& { return (*this)[std::string_view(field)]; }
  Value operator[](std::string_view field) && { return std::as_const(*this)[field]; }
  Value operator[](const char* field) && { return std::as_const(*this)[std::string_view(field)]; }
  /// An entry of a list, counting from 0.
  template <std::integral I>
  const Value& operator[](I index) const& {
    return entry(static_cast<std::int64_t>(index));
  }
  template <std::integral I>
  Value operator[](I index) && {
    return entry(static_cast<std::int64_t>(index));
  }

  /// Sets a field; anything that is not a record becomes one. Nothing removes the field.
  Value& set(std::string_view field, Value value);
  /// Appends to a list; anything that is not a list becomes one.
  Value& add(Value value);

  /// Whole and real numbers are equal when their amounts are.
  bool operator==(const Value& other) const;

 private:
  Value(Kind kind, std::int64_t number);  // a flag or a whole number
  Object* object() const;
  std::int64_t toWhole(std::int64_t otherwise) const;
  const Value& entry(std::int64_t index) const;

  std::variant<std::monostate, bool, std::int64_t, double, std::string, std::shared_ptr<List>,
               std::shared_ptr<Record>, Weak<Object>>
      data_;
};

}  // namespace engine

extern template class std::vector<engine::Value>;
