#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The equipment that the player has.
class EquipDB : public Module {
 public:
  /// The bag has changed.
  void onProtocol(int /*command*/, const engine::Value& /*data*/) { NOT_BUILT(); }
  /// Whether the bag of equipment is full or can be made larger.
  bool checkEquipToolRedDot() const { NOT_BUILT({}); }
  /// Whether the main lineup could have better equipment.
  bool calcEquipAllRed() const { NOT_BUILT({}); }
};
