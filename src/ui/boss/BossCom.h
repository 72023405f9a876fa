#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The world boss.
class BossCom : public Module {
 public:
  void openBossUI() { NOT_BUILT(); }
};
