#pragma once

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/HudType.h"

/// The main HUD.
class HudCom : public BaseCom {
 public:
  void showHudView();
  void hideHud();
  /// What the open HUD lies over from now on.
  void changeHudShowType(E_HUD_VIEW_TYPE::Type /*type*/) { NOT_BUILT(); }
  /// Rebuilds the overlay of the world map.
  void forSlgViewDebug() { NOT_BUILT(); }
};
