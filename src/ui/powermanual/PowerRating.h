#pragma once

#include <cstdint>
#include <vector>

struct PowerManualConfigRow;

/// What makes the player strong, the `type` of a row of `PowerManualConfig`.
namespace E_POWER_TYPE {
enum Type {
  ATTENDANT_LV = 1,
  ATTENDANT_STAR = 2,
  ATTENDANT_PILL = 3,
  EQUIP_REFINE = 4,
  MAGICWEAPON_LV = 5,
  MAGICWEAPON_STAR = 6,
  FUZOUSHU_LV = 7,
  ATTENDANT_APTITUDE = 8,
  EQUIP_GOD = 9,
};
}  // namespace E_POWER_TYPE

/// How far the player is in one of them, beside what somebody with a castle like his should have.
struct PowerRating {
  enum Level { LOW = 1, NORMAL = 2, HINGH = 3 };

  const PowerManualConfigRow* row = nullptr;
  int system = 0;          // the feature with which he gets further
  bool isOpen = false;     // and whether he has it
  bool isLacking = false;  // it is about equipment, of which he has none yet
  std::int64_t current = 0;
  std::int64_t recommended = 0;

  /// Nobody lags behind where nothing is recommended.
  double getShare() const;
  Level getLevel() const;
};

/// The player's own, where he has most to catch up first. Those come later for which he must find equipment,
/// and last those that are still closed.
std::vector<PowerRating> getPowerRatings();
