#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The monster tower.
class MonsterDupCom : public Module {
 public:
  void openMonsterDupUI() { NOT_BUILT(); }
};
