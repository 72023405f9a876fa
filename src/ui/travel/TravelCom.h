#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The travel board's controller.
class TravelCom : public Module {
 public:
  void openTravelUI() { NOT_BUILT(); }
};
