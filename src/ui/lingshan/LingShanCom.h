#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The way up the Lingshan.
class LingShanCom : public Module {
 public:
  void reqInitInfo() { NOT_BUILT(); }
};
