#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The travel board's controller.
class TravelCom : public Module {
 public:
  void openTravelUI() { NOT_BUILT(); }
  /// What the player does at the event that he has met.
  void reqToSelectChoice(int /*choice*/) { NOT_BUILT(); }
};
