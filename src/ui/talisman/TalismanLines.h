#pragma once

#include <string>
#include <vector>

struct TalismanData;
namespace engine {
class Node;
}

/// An attribute that a talisman gives, or will give with more stars, as screens write it.
struct TalismanLine {
  enum Kind { Base, Extra, Percent };
  Kind kind = Base;
  std::string name;   // "攻击："
  std::string value;  // with its present star; for what is still to come, which star brings it
  std::string next;   // with the next star
  int star = 0;       // that brings it; 0 for what it has

  bool operator==(const TalismanLine&) const = default;
};

/// First what the talisman has: what its level gives, what its stars add, and what it adds to the whole
/// lineup. Then what later stars bring, in their order.
std::vector<TalismanLine> talismanLines(const TalismanData& talisman);

/// Shows them in the panel's scroll view "lv", in copies of its "panAttItem" and, for what is still to come,
/// of "panAttItemDisable"; `ui/talisman/line.xml` is the look of both.
void showTalismanLines(engine::Node& panel, std::vector<TalismanLine> lines);
