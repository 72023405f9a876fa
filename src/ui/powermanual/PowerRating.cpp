/*
 * Turns the rows of `PowerManualConfig` into ratings of the player. For a row it measures what he
 * has, looks up what is recommended, and notes whether the feature is open and whether he lacks
 * the equipment for it. The share of the two numbers then decides both the level and the place in
 * the list.
 */
#include "ui/powermanual/PowerRating.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "GameClass.h"
#include "config/PowerManualConfig.h"
#include "data/GameSystemCom.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/equip/EquipDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/talisman/TalismanDB.h"

namespace {

// The totals for level, star and pill take in 15 attendants, that for aptitude only 5. The two
// equipment types ask the same function, but one reads `lv` over all colours and the other `step`
// for orange. An unknown type measures 0.
std::int64_t measure(std::int64_t type) {
  constexpr int kStrongest = 15;
  constexpr int kLineup = 5;
  constexpr int kSpells = 1;  // the technology tree
  switch (type) {
    case E_POWER_TYPE::ATTENDANT_LV:
      return getPreTotalLvStarPill(kStrongest).totalLv;
    case E_POWER_TYPE::ATTENDANT_STAR:
      return getPreTotalLvStarPill(kStrongest).totalStar;
    case E_POWER_TYPE::ATTENDANT_PILL:
      return getPreTotalLvStarPill(kStrongest).totalPill;
    case E_POWER_TYPE::EQUIP_REFINE:
      return Game->equipDB->getAllEquitedEquipTotalLv().lv;
    case E_POWER_TYPE::MAGICWEAPON_LV:
      return Game->talismanDB->getMaxTalismanTotalLv();
    case E_POWER_TYPE::MAGICWEAPON_STAR:
      return Game->talismanDB->getMaxTalismanTotalStar();
    case E_POWER_TYPE::FUZOUSHU_LV:
      return Game->ccBuildingCom->getTechTotalLv(kSpells);
    case E_POWER_TYPE::ATTENDANT_APTITUDE:
      return getPreTotalLvStarPill(kLineup).totalAptitude;
    case E_POWER_TYPE::EQUIP_GOD:
      return Game->equipDB->getAllEquitedEquipTotalLv(E_COLOR_TYPE::ORANGE).step;
    default:
      return 0;
  }
}

bool isAboutEquipment(std::int64_t type) {
  return type == E_POWER_TYPE::EQUIP_REFINE || type == E_POWER_TYPE::EQUIP_GOD;
}

std::int64_t recommend(std::int64_t type) {
  const std::vector<std::int64_t>& values = Game->ccBuildingCom->getPowerManualConfig();
  // Types count from 1, so type 4 reads `values[3]`. Type 0 would wrap round to a huge index and
  // fail the check below, giving 0.
  const auto place = static_cast<std::size_t>(type - 1);
  return place < values.size() ? values[place] : 0;
}

}  // namespace

double PowerRating::getShare() const {
  // Avoids a division by zero. Infinity lies below no finite bound, so such a rating gets the
  // highest level and sorts behind its peers.
  if (recommended <= 0) return std::numeric_limits<double>::infinity();
  return static_cast<double>(current) / static_cast<double>(recommended);
}

PowerRating::Level PowerRating::getLevel() const {
  const auto& bounds = row->range.items();
  // A bound that the row doesn't have never counts as undercut. With bounds 0.5 and 0.8, 30 of 50
  // is 0.6 and `NORMAL`, while 40 of 50 reaches 0.8 and is `HINGH`.
  const auto isBelow = [&](std::size_t bound) {
    return bound < bounds.size() && getShare() < bounds[bound].toReal();
  };
  return isBelow(0) ? LOW : isBelow(1) ? NORMAL : HINGH;
}

std::vector<PowerRating> getPowerRatings() {
  const bool hasEquipment = Game->equipDB->hasAny();
  std::vector<PowerRating> ratings;
  for (const PowerManualConfigRow& row : PowerManualConfig.getRows()) {
    const int system = row.funcid.empty() ? 0 : static_cast<int>(row.funcid.front());
    ratings.push_back({.row = &row,
                       .system = system,
                       .isOpen = Game->gameSystemCom->checkSystemOpenBySysId(system),
                       .isLacking = !hasEquipment && isAboutEquipment(row.type),
                       .current = measure(row.type),
                       .recommended = recommend(row.type)});
  }
  // False sorts before true, so the flags outweigh the share: an open rating at 0.9 stands before
  // one that lacks equipment at 0. Equal ones keep the order of the config.
  std::ranges::stable_sort(ratings, {}, [](const PowerRating& rating) {
    return std::tuple(!rating.isOpen, rating.isLacking, rating.getShare());
  });
  return ratings;
}
