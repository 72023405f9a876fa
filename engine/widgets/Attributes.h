#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"

namespace engine {

struct Insets;

/// "120" in design units, or "50%" of the parent.
struct Length {
  std::optional<float> units;
  std::optional<float> percent;
};

/// The attributes of one element of a layout file. Reading names the value for one that is absent or empty.
/// What can't be read, or is never asked for, is a problem that the log names.
class Attributes {
 public:
  using Texts = std::map<std::string, std::string, std::less<>>;
  explicit Attributes(const Texts& texts) : texts_(texts) {}

  bool has(std::string_view name) const;
  std::string text(const char* name, const std::string& otherwise = {});
  /// Texts between blanks.
  std::vector<std::string> words(const char* name);
  /// "true" or "false"
  bool flag(const char* name, bool otherwise);
  int whole(const char* name, int otherwise);
  std::optional<float> number(const char* name);
  float number(const char* name, float otherwise) { return number(name).value_or(otherwise); }
  Length length(const char* name);
  /// "3 4", or one number for both.
  Vec2 pair(const char* name, Vec2 otherwise);
  /// "#F3E7CF"
  Color color(const char* name, Color otherwise);
  template <class Choice>
  Choice choice(const char* name, const std::map<std::string, Choice>& choices, Choice otherwise) {
    const std::string* word = read(name);
    if (!word) return otherwise;
    const auto found = choices.find(*word);
    if (found != choices.end()) return found->second;
    complain(name);
    return otherwise;
  }

  /// What people read: the words themselves, or those that a key of the language file stands for.
  std::string caption(const char* name, const char* keyName);
  /// The path of a picture. One that can't be loaded is a problem.
  std::string picture(const char* name);
  /// One number for all edges, two for the sides and for top and bottom, or left, top, right and bottom; and
  /// the room that goes with them.
  Insets insets(const char* name, const char* roomName);

  /// What was wrong so far, and what nobody has read.
  std::vector<std::string> getProblems() const;

 private:
  /// Null for what is absent or empty.
  const std::string* read(std::string_view name);
  /// Empty, with a problem, when there are other words than numbers, or none of these counts.
  std::vector<float> numbers(const char* name, std::set<std::size_t> counts);
  void complain(const char* name);

  const Texts& texts_;
  std::set<std::string_view> read_;
  std::vector<std::string> problems_;
};

}  // namespace engine
