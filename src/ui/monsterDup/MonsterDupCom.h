#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The monster tower.
class MonsterDupCom : public Module {
 public:
  void reqToGetMonsterDupData() { NOT_BUILT(); }

  void openMonsterDupUI() { NOT_BUILT(); }
};
