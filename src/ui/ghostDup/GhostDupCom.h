#pragma once

#include <cstdint>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"

/// The league's ghost tower.
class GhostDupCom : public Module {
 public:
  void reqToGetGhostDupData() { NOT_BUILT(); }
  void openGhostDup() { NOT_BUILT(); }
  /// Fights on a floor with this lineup.
  void reqToGetGhostDupBattle(bool /*skips*/, const std::vector<int>& /*companions*/,
                              const std::vector<std::int64_t>& /*talismans*/, int /*floor*/,
                              engine::Callback done) {
    NOT_BUILT(, done);
  }
};
