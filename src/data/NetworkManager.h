#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Whether the connection is good.
class NetworkManager : public Module {
 public:
  bool getNetBad() const { NOT_BUILT({}); }
};
