#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The talismans that the player has.
class TalismanDB : public Module {
 public:
  /// Whether there are chips enough for a talisman.
  bool checkHasTalismanCanCombine() const { NOT_BUILT({}); }
  /// Whether the player has one of this template.
  bool existTidTalisman(int /*tid*/) const { NOT_BUILT({}); }
};
