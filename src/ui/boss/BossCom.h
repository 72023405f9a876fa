#pragma once

#include <string>

#include "Module.h"
#include "NotBuilt.h"

/// The world boss.
class BossCom : public Module {
 public:
  void openBossUI() { NOT_BUILT(); }
  void reqToSendBossComment(const std::string& /*text*/) { NOT_BUILT(); }
};
