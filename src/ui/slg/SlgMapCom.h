#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The world map's block cache and view subscription.
class SlgMapCom : public Module {
 public:
  void openSlgMap() { NOT_BUILT(); }
  /// Closes the world map when it is open, and says so once the home view shows again.
  void closeSlgMap(const engine::Handler<void(bool wasOpen)>& closed = {}) {
    closed(false);
    NOT_BUILT();
  }
};
