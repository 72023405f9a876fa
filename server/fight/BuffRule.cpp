/*
 * Holds the table of what each buff does in a fight and looks rules up by the buff's number.
 * Fields that an entry doesn't name keep the neutral defaults of `BuffRule`, and a negative share
 * weakens.
 */
#include "server/fight/BuffRule.h"

#include <map>

namespace server {

// The reference stays valid until the program ends, as both the table and the empty rule are
// static and never change.
const BuffRule& ruleOf(int buff) {
  static const BuffRule none;
  // Entries name their fields in the order in which `BuffRule` declares them, as C++ demands.
  // Shares add up, so a side with buffs 1 and 7 has 0.15 - 0.15 = 0 more attack.
  static const std::map<int, BuffRule> rules{
      {1, {.attack = 0.15}},
      {2, {.defence = 0.15}},
      {3, {.initiative = 0.3}},
      {4, {.magicDefence = 0.2}},
      {7, {.attack = -0.15}},
      {8, {.attack = -0.1, .critical = -0.1}},
      {9, {.initiative = -0.3}},
      {16, {.defence = -0.15}},
      {17, {.magicDefence = -0.2}},
      {18, {.critical = 0.15}},
      {19, {.critical = -0.15}},
      {22, {.block = 0.15}},
      {23, {.block = -0.1}},
      {24, {.dodge = 0.1}},
      {25, {.dodge = -0.1}},
      {26, {.hit = 0.05}},
      {27, {.hit = -0.1}},
      {30, {.healing = 0.03}},
      {32, {.thorns = 0.2}},
      {33, {.dodge = 0.5}},
      {37, {.dodge = 0.1, .initiative = 0.5}},
      {43, {.isFrozen = true}},
      {44, {.healing = -0.03}},
      {45, {.healing = -0.025}},
      {46, {.healing = -0.025}},
      {47, {.isHeld = true}},
      {48, {.isHeld = true}},
      {49, {.isSilent = true}},
      {50, {.dodge = -0.1, .isHeld = true}},
      {51, {.dodge = -0.1, .initiative = -0.2}},
      {52, {.attack = -0.1}},
      {53, {.defence = -0.1}},
      {54, {.defence = -0.15}},
      {55, {.magicDefence = -0.2}},
  };
  const auto found = rules.find(buff);
  // A buff without an entry, such as 5, gets the empty rule, so callers needn't check.
  return found == rules.end() ? none : found->second;
}

}  // namespace server
