#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The opening story of a new player.
class RcCom : public Module {
 public:
  /// It ends with the choice of the gender.
  void play() { NOT_BUILT(); }
};
