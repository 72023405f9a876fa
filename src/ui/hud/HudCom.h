#pragma once

#include "NotBuilt.h"
#include "data/BaseCom.h"

/// The main HUD.
class HudCom : public BaseCom {
 public:
  void showHudView();
  void hideHud();
  /// Rebuilds the overlay of the world map.
  void forSlgViewDebug() { NOT_BUILT(); }
};
