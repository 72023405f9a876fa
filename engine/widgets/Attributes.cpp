#include "engine/widgets/Attributes.h"

#include <iterator>
#include <sstream>

namespace engine {

void Attributes::complain(const std::string& name, const std::string& value) {
  problems_.push_back(name + "=\"" + value + "\" can't be read");
}

std::optional<std::string> Attributes::text(const char* name) {
  auto taken = texts_.extract(name);
  if (taken.empty()) return std::nullopt;
  return std::move(taken.mapped());
}

std::optional<std::vector<std::string>> Attributes::words(const char* name) {
  const auto value = text(name);
  if (!value) return std::nullopt;
  std::istringstream stream(*value);
  return std::vector<std::string>(std::istream_iterator<std::string>(stream), {});
}

std::optional<std::vector<float>> Attributes::numbers(const char* name) {
  const auto parts = words(name);
  if (!parts) return std::nullopt;
  std::vector<float> numbers;
  for (const std::string& part : *parts) {
    float number = 0;
    const char* end = part.data() + part.size();
    if (std::from_chars(part.data(), end, number).ptr != end) {
      complain(name, part);
      return std::nullopt;
    }
    numbers.push_back(number);
  }
  return numbers;
}

std::optional<float> Attributes::number(const char* name) {
  const auto values = numbers(name);
  if (!values) return std::nullopt;
  if (values->size() == 1) return values->front();
  complain(name, "several numbers");
  return std::nullopt;
}

std::optional<int> Attributes::whole(const char* name) {
  const auto value = number(name);
  return value ? std::optional(static_cast<int>(*value)) : std::nullopt;
}

std::optional<float> Attributes::percent(const char* name) {
  const auto found = texts_.find(name);
  if (found == texts_.end() || !found->second.ends_with('%')) return std::nullopt;
  found->second.pop_back();
  return number(name);
}

std::optional<bool> Attributes::flag(const char* name) {
  return choice<bool>(name, {{"true", true}, {"false", false}});
}

std::optional<Vec2> Attributes::pair(const char* name) {
  const auto values = numbers(name);
  if (!values) return std::nullopt;
  if (values->size() == 1) return Vec2{values->front(), values->front()};
  if (values->size() == 2) return Vec2{(*values)[0], (*values)[1]};
  complain(name, "neither one nor two numbers");
  return std::nullopt;
}

std::optional<Insets> Attributes::insets(const char* name) {
  const auto values = numbers(name);
  if (!values) return std::nullopt;
  const std::vector<float>& n = *values;
  const float room = number("room").value_or(0);
  if (n.size() == 1) return Insets{n[0], n[0], n[0], n[0], room};
  if (n.size() == 2) return Insets{n[0], n[1], n[0], n[1], room};
  if (n.size() == 4) return Insets{n[0], n[1], n[2], n[3], room};
  complain(name, "neither one nor two nor four numbers");
  return std::nullopt;
}

std::optional<Color> Attributes::color(const char* name) {
  const auto value = text(name);
  if (!value) return std::nullopt;
  unsigned digits = 0;
  const char* end = value->data() + value->size();
  if (value->size() != 7 || value->front() != '#' ||
      std::from_chars(value->data() + 1, end, digits, 16).ptr != end) {
    complain(name, *value);
    return std::nullopt;
  }
  const auto channel = [digits](unsigned shift) {
    return static_cast<std::uint8_t>(digits >> shift & 0xFFU);
  };
  return Color{channel(16), channel(8), channel(0)};
}

std::vector<std::string> Attributes::takeProblems() {
  for (const auto& [name, value] : texts_)
    problems_.push_back("the attribute " + name + " has no meaning here");
  texts_.clear();
  return std::exchange(problems_, {});
}

}  // namespace engine
