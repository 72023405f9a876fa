#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The arenas' controller.
class BowCom : public Module {
 public:
  void reqToGetBowData() { NOT_BUILT(); }

  void openBowListUI(int /*page*/) { NOT_BUILT(); }
  /// Plays a battle again.
  void reqToReviewBattle(const engine::Value& /*battle*/) { NOT_BUILT(); }
  /// Asks for the player's own battle slogan.
  void reqToGetMySloganData(engine::Callback done) { NOT_BUILT(, done); }
};
