#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Recruitment.
class TavernCom : public Module {
 public:
  void openTavernUI(int /*page*/) { NOT_BUILT(); }
};
