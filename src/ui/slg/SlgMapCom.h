#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The world map's block cache and view subscription.
class SlgMapCom : public Module {
 public:
  /// Closes the world map when it is open.
  void closeSlgMap() { NOT_BUILT(); }
};
