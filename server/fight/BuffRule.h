#pragma once

namespace server {

/// How a buff changes a fight for the side that has it. Shares add up over all its buffs.
struct BuffRule {
  double attack = 0;        // what it deals
  double defence = 0;       // less of what it suffers
  double magicDefence = 0;  // the same against spells
  double critical = 0;      // chances
  double block = 0;
  double dodge = 0;
  double hit = 0;  // takes away from what the other side dodges
  double initiative = 0;
  double healing = 0;     // share of its HP that it gets back each round; it loses what is below 0
  double thorns = 0;      // share of what it suffers that the other side suffers too
  bool isFrozen = false;  // nobody acts
  bool isHeld = false;    // its companions can't act, and their leader stands in
  bool isSilent = false;  // only plain blows
};

/// Buffs that aren't there only show.
const BuffRule& ruleOf(int buff);

}  // namespace server
