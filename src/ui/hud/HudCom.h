#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The main HUD.
class HudCom : public Module {
 public:
  void showHudView() { NOT_BUILT(); }
  void hideHud() { NOT_BUILT(); }
  /// Rebuilds the overlay of the world map.
  void forSlgViewDebug() { NOT_BUILT(); }
};
