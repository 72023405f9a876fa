#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The monster tower.
class MonsterDupCom : public Module {
 public:
  void reqToGetMonsterDupData() { NOT_BUILT(); }
  void reqToMonsterDupBattle(int /*floor*/, const engine::Value::List& /*assists*/) { NOT_BUILT(); }

  void openMonsterDupUI() { NOT_BUILT(); }
};
