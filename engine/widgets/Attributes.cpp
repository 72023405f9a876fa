/*
 * Reads the text attributes of an element as typed values and gathers what went wrong. The typed
 * readers go through `read`, which notes the name as known; a value that doesn't parse is recorded
 * by `complain` and replaced by a default or an empty result. `getProblems` adds the attributes
 * that were never read, so it belongs after all reading is done.
 */
#include "engine/widgets/Attributes.h"

#include <charconv>
#include <cmath>
#include <iterator>
#include <sstream>

#include "engine/Engine.h"
#include "engine/draw/NineSlice.h"
#include "engine/widgets/Layouts.h"

namespace engine {
namespace {

/// Whether the whole text is one finite number.
template <class Number, class... Base>
bool parse(std::string_view text, Number& number, Base... base) {
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number, base...);
  // Requiring the end rejects "12px", and the finite check rejects "inf" and "nan", which
  // `from_chars` accepts for floats.
  return error == std::errc() && rest == end && std::isfinite(number);
}

}  // namespace

// Doesn't count as reading: an attribute that is only tested here still shows up among the
// problems.
bool Attributes::has(std::string_view name) const {
  const auto found = texts_.find(name);
  return found != texts_.end() && !found->second.empty();
}

const std::string* Attributes::read(std::string_view name) {
  const auto found = texts_.find(name);
  if (found == texts_.end()) return nullptr;
  // Noted before the check for emptiness, so an empty attribute isn't reported as unknown. The
  // view points to the map's key, not to `name`, so the caller's map must outlive this object.
  read_.insert(found->first);
  return found->second.empty() ? nullptr : &found->second;
}

void Attributes::complain(const char* name) {
  // The attribute must exist, as the result of `find` is used unchecked; callers come here only
  // after reading a value.
  problems_.push_back(std::string(name) + "=\"" + texts_.find(name)->second + "\" can't be read");
}

std::string Attributes::text(const char* name, const std::string& otherwise) {
  const std::string* value = read(name);
  return value ? *value : otherwise;
}

std::vector<std::string> Attributes::words(const char* name) {
  std::istringstream stream(text(name));
  return {std::istream_iterator<std::string>(stream), {}};
}

bool Attributes::flag(const char* name, bool otherwise) {
  return choice<bool>(name, {{"true", true}, {"false", false}}, otherwise);
}

int Attributes::whole(const char* name, int otherwise) {
  const std::string* value = read(name);
  int number = 0;
  if (value && parse(*value, number)) return number;
  if (value) complain(name);
  return otherwise;
}

std::vector<float> Attributes::numbers(const char* name, std::set<std::size_t> counts) {
  std::vector<float> numbers;
  for (const std::string& word : words(name)) {
    // One bad word empties the allowed counts, so the check below fails and the attribute is
    // reported once, however many words are bad.
    if (!parse(word, numbers.emplace_back())) counts.clear();
  }
  if (numbers.empty() || counts.contains(numbers.size())) return numbers;
  complain(name);
  return {};
}

std::optional<float> Attributes::number(const char* name) {
  const auto values = numbers(name, {1});
  return values.empty() ? std::nullopt : std::optional(values[0]);
}

Length Attributes::length(const char* name) {
  const std::string* value = read(name);
  // Without a percent sign, `number` reads and reports it. "50%" gives a percent of 50, not 0.5.
  if (!value || !value->ends_with('%')) return {.units = number(name)};
  float percent = 0;
  if (parse(std::string_view(*value).substr(0, value->size() - 1), percent)) return {.percent = percent};
  complain(name);
  return {};
}

Vec2 Attributes::pair(const char* name, Vec2 otherwise) {
  const auto values = numbers(name, {1, 2});
  // With one number, front and back are the same element, so "5" gives 5 for both.
  return values.empty() ? otherwise : Vec2{values.front(), values.back()};
}

Insets Attributes::insets(const char* name, const char* roomName) {
  const auto n = numbers(name, {1, 2, 4});
  // Read before any return, so that the room counts as known even without insets.
  const float room = number(roomName, 0);
  if (n.empty()) return {.room = room};
  if (n.size() == 4) return {n[0], n[1], n[2], n[3], room};
  // "8 4" gives 8 left and right, 4 at top and bottom.
  return {n.front(), n.back(), n.front(), n.back(), room};
}

Color Attributes::color(const char* name, Color otherwise) {
  const std::string* value = read(name);
  if (!value) return otherwise;
  unsigned digits = 0;
  if (value->size() != 7 || value->front() != '#' || !parse(value->substr(1), digits, 16)) {
    complain(name);
    return otherwise;
  }
  const auto channel = [digits](unsigned shift) {
    return static_cast<std::uint8_t>(digits >> shift & 0xFFU);
  };
  // "#F3E7CF" gives 243, 231 and 207.
  return {channel(16), channel(8), channel(0)};
}

std::string Attributes::caption(const char* name, const char* keyName) {
  const std::string words = text(name);
  // Both are read even though a key wins over the words, so neither is reported as unknown.
  const std::string key = text(keyName);
  return key.empty() ? words : layouts().getText(key);
}

std::string Attributes::picture(const char* name) {
  std::string path = text(name);
  // The path is returned even when loading fails; the failure only adds a problem.
  if (!path.empty() && !pictures().load(path)) complain(name);
  return path;
}

std::vector<std::string> Attributes::getProblems() const {
  // Works on a copy, so repeated calls don't pile up the unread names.
  std::vector<std::string> problems = problems_;
  for (const auto& [name, value] : texts_) {
    if (!read_.contains(name)) problems.push_back("the attribute " + name + " has no meaning here");
  }
  return problems;
}

}  // namespace engine
