/*
 * Turns the text of a table cell into a typed value, with one overload for each kind of column.
 * Numbers are parsed directly; lists go through the overload for `Value`, which reads a literal,
 * and then through `readList`, which checks the items and converts them. Colours build on the list
 * of whole numbers. An empty text counts as a valid cell, and the result false tells the caller
 * that the text is of another kind.
 */
#include "data/tables/Cells.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Literal.h"

using engine::Value;

namespace {

template <class Number>
bool readNumber(std::string_view text, Number& cell) {
  // An empty cell is no error: the field keeps the value it had.
  if (text.empty()) return true;
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must take up the whole text, so "12a" fails instead of reading as 12. The cell is
  // written only after this check.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  cell = number;
  return true;
}

bool isWhole(const Value& item) { return item.kind() == Value::Kind::Whole; }

bool isNumbers(const Value& item, std::size_t least, std::size_t most) {
  return item.size() >= least && item.size() <= most &&
         std::all_of(item.items().begin(), item.items().end(),
                     [](const Value& part) { return part.isNumber(); });
}

/// A list whose items are all of one kind.
template <class Item>
bool readList(std::string_view text, std::vector<Item>& cell, bool (*fits)(const Value&),
              Item (*convert)(const Value&)) {
  Value list;
  // An empty text gives an empty list here and so passes, leaving the cell without items.
  if (!readCell(text, list) || !list.isList()) return false;
  const Value::List& items = list.items();
  // All items are checked before the first is converted, so one wrong item rejects the whole list
  // and nothing of it gets into the cell.
  if (!std::all_of(items.begin(), items.end(), fits)) return false;
  cell.reserve(items.size());
  for (const Value& item : items) cell.push_back(convert(item));
  return true;
}

}  // namespace

bool readCell(std::string_view text, std::int64_t& cell) { return readNumber(text, cell); }

bool readCell(std::string_view text, double& cell) { return readNumber(text, cell); }

/// "\n" begins another line.
bool readCell(std::string_view text, std::string& cell) {
  cell = text;
  // Looks for a backslash followed by an n, two characters, and puts one line break in their
  // place.
  for (auto at = cell.find("\\n"); at != std::string::npos; at = cell.find("\\n", at))
    cell.replace(at, 2, "\n");
  return true;
}

bool readCell(std::string_view text, std::optional<engine::Color>& cell) {
  std::vector<std::int64_t> parts;
  // A colour has no channels or exactly three; an empty list leaves the cell without a colour.
  if (!readCell(text, parts) || (parts.size() != 0 && parts.size() != 3)) return false;
  if (parts.empty()) return true;
  const auto part = [&](std::size_t index) {
    // Clamped before the cast, which would otherwise wrap: 300 becomes 255 and not 44.
    return static_cast<std::uint8_t>(std::clamp<std::int64_t>(parts[index], 0, 255));
  };
  cell = {part(0), part(1), part(2)};
  return true;
}

bool readCell(std::string_view text, std::vector<std::int64_t>& cell) {
  return readList<std::int64_t>(text, cell, isWhole, [](const Value& item) { return item.toInt(); });
}

bool readCell(std::string_view text, std::vector<std::string>& cell) {
  return readList<std::string>(
      text, cell, [](const Value& item) { return item.isText(); },
      [](const Value& item) { return item.toText(); });
}

bool readCell(std::string_view text, std::vector<Pair>& cell) {
  return readList<Pair>(
      text, cell, [](const Value& item) { return isNumbers(item, 2, 2); },
      [](const Value& item) { return Pair(item[0].toInt(), item[1].toInt()); });
}

bool readCell(std::string_view text, std::vector<Triple>& cell) {
  return readList<Triple>(
      text, cell, [](const Value& item) { return isNumbers(item, 2, 4); }, tripleOf);
}

bool readCell(std::string_view text, std::vector<Jump>& cell) {
  return readList<Jump>(
      text, cell, [](const Value& item) { return isNumbers(item, 2, 3); },
      [](const Value& item) {
        return Jump{
            .system = item[0].toInt<int>(), .argument = item[1].toInt<int>(), .stars = item[2].toInt<int>(1)};
      });
}

bool readCell(std::string_view text, Value& cell) {
  // Set first, so that an empty or unreadable text leaves an empty list.
  cell = Value::List();
  if (text.empty()) return true;
  const auto literal = engine::readLiteral(text);
  if (literal) cell = *literal;
  return literal.has_value();
}
