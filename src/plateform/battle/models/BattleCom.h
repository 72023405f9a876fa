#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The replay of battles.
class BattleCom : public Module {
 public:
  void EnterBattleScene() { NOT_BUILT(); }
  /// Reads anew whether this player wants to see comments.
  void refreshIsOpenBarrage() { NOT_BUILT(); }
};
