#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The second monster tower.
class MonsterIIDupCom : public Module {
 public:
  void reqToGetMonsterIIDupData() { NOT_BUILT(); }

  void openMonsterIIDupUI() { NOT_BUILT(); }
};
