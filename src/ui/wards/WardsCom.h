#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// What is gained and exchanged in recruitment.
class WardsCom : public Module {
 public:
  void openExchangeUI() { NOT_BUILT(); }
};
