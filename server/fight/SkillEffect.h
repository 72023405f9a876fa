#pragma once

#include <vector>

namespace server {

/// What a skill does. No table has figures for it, but its description tells players, and names buffs as
/// `BuffConfig` does.
struct SkillEffect {
  struct Buff {
    int id = 0;
    int duration = 0;  // in rounds
    double chance = 1;
  };

  double harm = 0;     // 1 for a usual blow
  double healing = 0;  // the same
  bool isMagic = false;
  std::vector<Buff> buffs;
  int hits = 1;  // as many as players see
};

const SkillEffect& effectOf(int skill);

}  // namespace server
