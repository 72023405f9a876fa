#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The seven-day event.
class SevenDayCom : public Module {
 public:
  void reqToSevenDayData() { NOT_BUILT(); }

  void openSevenDayUI() { NOT_BUILT(); }
  bool isSevenDayActOpen() const { NOT_BUILT({}); }
  /// Whether something waits for the player there.
  bool checkSevenDayRed() const { NOT_BUILT({}); }
};
