#pragma once

#include <cstdint>
#include <vector>

#include "types/AttendantData.h"

// Companions in the order of certain screens, also those that the player doesn't have, and the chips that
// bring them.

// --- chips ---
struct ChipCount {
  std::int64_t held = 0;
  std::int64_t needed = 0;  // for the companion; 0 when chips don't bring it

  bool isEnough() const { return needed > 0 && held >= needed; }
  double share() const { return needed > 0 ? static_cast<double>(held) / static_cast<double>(needed) : 0; }
};
ChipCount getChipCount(int tid);
/// The rank from which on the player may buy them. So far every rank may.
constexpr int getCanBuyChipDHId(int /*tid*/) { return 1; }
bool isCanBuyChip(int tid);

// --- all companions that are to be shown ---
/// The list to page through: those that chips bring now, the player's own, and those that he has some chips
/// of.
std::vector<AttendantPtr> getAttendantUIShowList();
/// Whether the player has all chips of a companion that isn't his yet.
bool checkUngetAndHaveChipAttendant();
/// By race, 0 for all. The player's own come first.
std::vector<AttendantPtr> getAttendantListByRace(int race, bool withUnowned = true);
std::vector<AttendantPtr> getAttendantListByStar(int star);
/// For the atlas: what can be done something with, the player's own and the rest, each by rarity.
std::vector<AttendantPtr> getAttendantListByGradation(int gradation);
int getGradation(int tid);
/// Whoever there is of a gradation, by id.
const std::vector<int>& getAllAttendantGradationList(int gradation);

// --- within a list ---
/// Those of a type, an `E_ATTENDENT_TYPE`, in their order.
std::vector<AttendantPtr> getAttendantListByType(int type, const std::vector<AttendantPtr>& list);

/// What the player's strongest companions have, so many of them.
struct GrowthTotals {
  std::int64_t totalLv = 0;
  std::int64_t totalStar = 0;
  std::int64_t totalPill = 0;
  std::int64_t totalAptitude = 0;
};
GrowthTotals getPreTotalLvStarPill(int count);
