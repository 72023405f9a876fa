#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Recruitment.
class TavernCom : public Module {
 public:
  void reqTavernData() { NOT_BUILT(); }
  /// Makes universal chips those of a companion.
  void reqToExchangeChip(int /*companion*/, int /*count*/) { NOT_BUILT(); }

  void openTavernUI(int /*page*/) { NOT_BUILT(); }
};
