#pragma once

#include <string>
#include <vector>

namespace server {

class Side;

/// What a skill does. No table has figures for it, but its description tells players, and all that stands
/// there happens. It names buffs as `BuffConfig` does.
struct SkillEffect {
  struct Buff {
    int id = 0;
    int duration = 0;     // in rounds
    double strength = 1;  // of what its rule says
  };
  /// A phrase of the description, or several together.
  struct Deed {
    bool (*isDue)(const Side& own, const Side& other) = nullptr;  // without it always
    double chance = 1;
    double harm = 0;      // 1 for a usual blow
    double healing = 0;   // the same
    double rise = 0;      // the share by which all harm grows
    double drain = 0;     // the share of it that heals
    bool isSure = false;  // nobody dodges
    int fury = 0;
    int theirFury = 0;  // is lost
    int cures = 0;      // of what weakens the own side
    int breaks = 0;     // of what strengthens the other one
    std::vector<Buff> buffs = {};

    Deed& operator+=(const Deed& other);
  };

  std::vector<Deed> deeds;
  bool isMagic = false;
  int hits = 1;                     // as many as players see
  std::vector<std::string> unread;  // phrases that tell of nothing

  /// How much it does on average, without what needs a condition.
  double sum(double Deed::*amount) const;
};

const SkillEffect& effectOf(int skill);
/// Skills come in better and better forms; this is the first one.
const SkillEffect& firstFormOf(int skill);

}  // namespace server
