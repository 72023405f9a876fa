#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"
#include "types/AttendantData.h"
#include "types/TalismanData.h"

/// The league's ghost tower: what it lends to the player, and what its floors open.
class GhostDupDB : public Module {
 public:
  // --- what it lends, and who of them stands in the lineup ---
  std::vector<AttendantPtr> getAttendantList() const { NOT_BUILT({}); }
  std::vector<TalismanData> getTalismanList() const { NOT_BUILT({}); }
  std::array<int, 5> getCurDeployAttendantQueue() const { NOT_BUILT({}); }
  /// By their types: these talismans have no ids.
  std::array<std::int64_t, 3> getCurDeployTalismanQueue() const { NOT_BUILT({}); }

  // --- the floors from which places of the lineup are open ---
  static int getDeployAttendantOpenId(int position);
  static int getDeployTalismanOpenId(int slot);
  /// Nothing when races never resonate there.
  static std::optional<int> getDeployHaloOpenId();

  /// The player as he climbs, with a lantern.
  static std::string getRoleSpinePath();

  /// Whether the player has come so far that he need not watch this floor's fight.
  bool checkThisDupCanShip(int /*floor*/) const { NOT_BUILT({}); }
};
