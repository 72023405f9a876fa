#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The player's record.
class PlayerDB : public Module {
 public:
  /// The player's id, or nothing before it is known.
  engine::Value getPlayerUid() const { NOT_BUILT({}); }
  /// 0 while none has been chosen.
  int getGender() const { NOT_BUILT(1); }
};
