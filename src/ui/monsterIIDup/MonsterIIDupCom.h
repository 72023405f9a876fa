#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The second monster tower.
class MonsterIIDupCom : public Module {
 public:
  void reqToGetMonsterIIDupData() { NOT_BUILT(); }
  void reqToMonsterIIDupBattle(int /*floor*/, const engine::Value::List& /*assists*/) { NOT_BUILT(); }

  void openMonsterIIDupUI() { NOT_BUILT(); }
};
