/*
 * Builds the companion lists that screens show, mostly by filtering the rows of
 * `BaseAttendantConfig` and fetching companion data for those that pass. Filters work on table
 * rows, so they also reach companions that the player doesn't own. Chip counts are worked out anew
 * from the player's tools and rank the unowned ones. The sorts are stable, so ties keep the order
 * they came in.
 */
#include "ui/attendant/AttendantLists.h"

#include <algorithm>
#include <functional>
#include <tuple>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/tables/Index.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/TavernDB.h"

using Companions = std::vector<AttendantPtr>;
using Row = BaseAttendantConfigRow;

namespace {

// Ids stay in table order within their group, which `getAttendantListByGradation` relies on for
// its ties.
const Index<int, std::vector<int>> byGradation([] {
  std::map<int, std::vector<int>> groups;
  for (const Row& row : BaseAttendantConfig.getRows()) {
    groups[static_cast<int>(row.gradation)].push_back(static_cast<int>(row.id));
  }
  return groups;
});

bool isMine(std::int64_t tid) { return Game->attendantDB->isHaveAttendant(static_cast<int>(tid)); }

AttendantPtr companionOf(const Row& row) {
  return Game->attendantDB->getAttendantDataByTid(static_cast<int>(row.id));
}

ChipCount countChips(const Row& row) {
  // Without a chip both counts stay 0, so `isEnough` is false and `share` is 0 instead of a
  // division by zero.
  if (row.chip_id <= 0) return {};
  const int chip = static_cast<int>(row.chip_id);
  return {.held = Game->toolDB->getToolNum(chip), .needed = ToolDB::getComposeCost(chip)};
}

/// Those that can be recruited and fit.
template <class Fits>
Companions choose(Fits fits) {
  Companions chosen;
  for (const Row& row : BaseAttendantConfig.getRows()) {
    // Rows that can't be recruited are dropped before the caller's filter runs, even if the player
    // owns such a companion.
    if (row.can_recruit == 1 && fits(row)) chosen.push_back(companionOf(row));
  }
  return chosen;
}

void sortByChips(Companions& companions) {
  // The fullest share comes first, not the largest number: 30 of 40 chips (0.75) goes before 35 of
  // 70 (0.5).
  std::ranges::stable_sort(companions, std::greater(), [](const AttendantPtr& companion) {
    return getChipCount(companion->tid).share();
  });
}

void append(Companions& list, const Companions& more) { list.insert(list.end(), more.begin(), more.end()); }

}  // namespace

// --- chips ---

ChipCount getChipCount(int tid) {
  const auto* row = BaseAttendantConfig.find(tid);
  return row ? countChips(*row) : ChipCount();
}

bool isCanBuyChip(int tid) { return getCanBuyChipDHId(tid) <= Game->playerDB->getCurDHId(); }

// --- all companions that are to be shown ---

Companions getAttendantUIShowList() {
  const auto isNew = [](const Row& row) { return !isMine(row.id) && countChips(row).held > 0; };
  // Complete sets lead, the player's own follow and partial sets end the list. With 50 of 50, 10
  // of 40 and 30 of 40 chips, the first goes before the player's own, then come 30 of 40 and 10 of
  // 40.
  Companions list = choose([&](const Row& row) { return isNew(row) && countChips(row).isEnough(); });
  append(list, Game->attendantDB->getAttendantsList());
  // This is the exact opposite of the first filter within `isNew`, so an unowned companion lands
  // in one group or the other. One whose chips have a needed count of 0 ends up here with share 0.
  Companions partial = choose([&](const Row& row) { return isNew(row) && !countChips(row).isEnough(); });
  sortByChips(partial);
  append(list, partial);
  return list;
}

bool checkUngetAndHaveChipAttendant() {
  return std::ranges::any_of(BaseAttendantConfig.getRows(), [](const Row& row) {
    // `isEnough` already demands a held chip, so this agrees with the first group of
    // `getAttendantUIShowList`. The search stops at the first match.
    return row.can_recruit == 1 && !isMine(row.id) && countChips(row).isEnough();
  });
}

Companions getAttendantListByRace(int race, bool withUnowned) {
  const auto fits = [race](const Row& row) { return race == 0 || row.race == race; };
  Companions mine = choose([&](const Row& row) { return fits(row) && isMine(row.id); });
  // The player's own go by level, highest first. The others are sorted by chips apart from them,
  // so that the two orders don't mix.
  std::ranges::stable_sort(mine, std::greater(), &AttendantData::level);
  if (!withUnowned) return mine;
  Companions others = choose([&](const Row& row) { return fits(row) && !isMine(row.id); });
  sortByChips(others);
  append(mine, others);
  return mine;
}

Companions getAttendantListByStar(int star) {
  return choose([star](const Row& row) { return row.star == star; });
}

Companions getAttendantListByGradation(int gradation) {
  const auto groupOf = [](const AttendantPtr& companion) {
    // The lower group comes first, so something to collect in the atlas outranks ownership.
    if (Game->tavernDB->getSingleAtlasCanGetNum(companion->id)) return 0;
    return isMine(companion->id) ? 1 : 2;
  };
  std::vector<std::tuple<int, int, AttendantPtr>> keyed;
  for (const int tid : getAllAttendantGradationList(gradation)) {
    const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid);
    // Rarity is negated because the sort ascends: owned companions of rarity 3 and 1 get the keys
    // (1, -3) and (1, -1), and the rarer one leads.
    keyed.emplace_back(groupOf(companion), -companion->rarity, companion);
  }
  // The projection leaves the pointer out of the comparison; otherwise ties would be ordered by
  // address.
  std::ranges::stable_sort(
      keyed, {}, [](const auto& entry) { return std::pair(std::get<0>(entry), std::get<1>(entry)); });
  Companions list;
  for (const auto& entry : keyed) list.push_back(std::get<2>(entry));
  return list;
}

int getGradation(int tid) {
  const auto* row = BaseAttendantConfig.find(tid);
  return row ? static_cast<int>(row->gradation) : 0;
}

const std::vector<int>& getAllAttendantGradationList(int gradation) { return byGradation[gradation]; }

// --- within a list ---

Companions getAttendantListByType(int type, const Companions& list) {
  Companions chosen;
  std::ranges::copy_if(list, std::back_inserter(chosen),
                       [type](const AttendantPtr& companion) { return companion->type == type; });
  return chosen;
}

GrowthTotals getPreTotalLvStarPill(int count) {
  Companions strongest = Game->attendantDB->getAttendantsList();
  std::ranges::stable_sort(strongest, std::greater(), &AttendantData::power);
  // A negative count becomes 0 before the cast, which would turn it into a huge number. The upper
  // bound matters too: asking for 5 of 3 companions would otherwise append null pointers that the
  // loop below dereferences.
  strongest.resize(std::min(strongest.size(), static_cast<std::size_t>(std::max(count, 0))));
  GrowthTotals sum;
  for (const AttendantPtr& companion : strongest) {
    sum.totalLv += companion->level;
    sum.totalStar += companion->star;
    sum.totalPill += companion->pellTotalScore;
    sum.totalAptitude += companion->apti;
  }
  return sum;
}
