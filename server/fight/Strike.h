#pragma once

#include "engine/core/Value.h"
#include "server/fight/Side.h"
#include "server/fight/SkillEffect.h"

namespace engine {
class Random;
}

namespace server {

/// One use of one skill.
struct Strike {
  Side& side;
  Side& opponent;
  const Lineup::Fighter& fighter;
  int skill = 0;
  double strength = 1;  // of a usual attack

  /// Does to both sides what the skill does, and gives the record of it.
  engine::Value land(engine::Random& random) const;

 private:
  /// All that comes of the skill this time.
  SkillEffect::Deed decide(engine::Random& random) const;
};

}  // namespace server
