#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The world map's state and the player's teams on it.
class SlgBaseCom : public Module {
 public:
  /// The contest over the caves; 1 to 4 are their cities.
  void openContestMainUi(int /*page*/) { NOT_BUILT(); }
};
