#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The arenas' controller.
class BowCom : public Module {
 public:
  void openBowListUI(int /*page*/) { NOT_BUILT(); }
  /// Asks for the player's own battle slogan.
  void reqToGetMySloganData(engine::Callback done) { NOT_BUILT(, done); }
};
