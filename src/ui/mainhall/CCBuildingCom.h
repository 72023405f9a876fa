#pragma once

#include <cstdint>

#include "Module.h"
#include "NotBuilt.h"

/// The home city: buildings, technologies and resources.
class CCBuildingCom : public Module {
 public:
  /// Closes all screens, leaves the world map and moves the home view to a building, an `E_BUILDING`, which
  /// gets the argument.
  void jumpToBuilding(int /*building*/, int /*argument*/) { NOT_BUILT(); }

  /// Whether the highest building of the type, an `E_BUILDING_TYPE`, is at the level. One that the player
  /// doesn't have counts as level 1.
  bool checkBuildingLv(int /*type*/, int level) const { NOT_BUILT(level <= 1); }
  /// The level is 0 when it was never researched.
  bool checkTechLv(int /*technology*/, int level) const { NOT_BUILT(level <= 0); }
  std::int64_t getResourceNum(int /*resource*/) const { NOT_BUILT({}); }
};
