#pragma once

#include <charconv>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/NineSlice.h"

namespace engine {

/// The attributes of one element of a layout file. Each is read once, as what it should be; what can't be
/// read so, or isn't read at all, is a problem that the log names.
class Attributes {
 public:
  using Texts = std::map<std::string, std::string>;
  explicit Attributes(Texts texts) : texts_(std::move(texts)) {}

  std::optional<std::string> text(const char* name);
  std::optional<bool> flag(const char* name);
  std::optional<float> number(const char* name);
  std::optional<int> whole(const char* name);
  /// "50%"; a plain number stays for `number`.
  std::optional<float> percent(const char* name);
  /// "3 4", or one number for both.
  std::optional<Vec2> pair(const char* name);
  /// One number for all edges, two for the sides and for top and bottom, or left, top, right and bottom. The
  /// attribute "room" goes with it.
  std::optional<Insets> insets(const char* name);
  /// "#F3E7CF"
  std::optional<Color> color(const char* name);
  /// Texts between blanks.
  std::optional<std::vector<std::string>> words(const char* name);
  template <class Choice>
  std::optional<Choice> choice(const char* name, const std::map<std::string, Choice>& choices) {
    const auto word = text(name);
    if (!word) return std::nullopt;
    const auto found = choices.find(*word);
    if (found != choices.end()) return found->second;
    complain(name, *word);
    return std::nullopt;
  }

  /// What was wrong, with the attributes that nobody has read.
  std::vector<std::string> takeProblems();

 private:
  std::optional<std::vector<float>> numbers(const char* name);
  void complain(const std::string& name, const std::string& value);

  Texts texts_;
  std::vector<std::string> problems_;
};

}  // namespace engine
