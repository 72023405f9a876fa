#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The monster that everybody fights.
struct BossMonster {
  int monster_id = 0;
  int sceneId = 1;  // its stage
};

/// The world boss as the server tells of him.
class BossDB : public Module {
 public:
  BossMonster getCurMonsterBaseData() const { NOT_BUILT({}); }
};
