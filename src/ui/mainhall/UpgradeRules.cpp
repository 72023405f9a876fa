/*
 * Answers whether a building or technology can rise a level, how long this takes and what it costs
 * to skip the wait. Nothing is stored: the answers join the config row of a level with what the
 * city, the queue and the player have now.
 */
#include "ui/mainhall/UpgradeRules.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "rules/CityPrices.h"
#include "types/HallBuildingType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

std::int64_t lvidOf(int building) { return city().getBuildingData(building).getLvid(); }

}  // namespace

// --- buildings ---

double getBuildingUpgradeNeedTimeByLvid(std::int64_t lvid) {
  return getBuildingTime(lvid, Game->slgCom->getParams().build_speed);
}

bool checkResourceEnough(int building) {
  return Game->checkConditionList(SlgBuildLvConfig.up_need_reource(lvidOf(building)));
}

bool chechBuildingUpgradeCondition(int building) {
  const std::int64_t lvid = lvidOf(building);
  // Each needed building is a type and the level that it must have; an empty list passes.
  return Game->checkConditionList(SlgBuildLvConfig.up_condition(lvid)) &&
         std::ranges::all_of(SlgBuildLvConfig.up_need_builds(lvid), [](const Pair& needed) {
           return city().checkBuildingLv(static_cast<int>(needed.first), static_cast<int>(needed.second));
         });
}

bool isBuildingCanUpgrade(int building) {
  return city().getBuildingData(building).lv < BuildingMaxLevel &&
         !city().getQueue(E_UPGRADE_KIND::BUILDING).isFull() && checkResourceEnough(building) &&
         chechBuildingUpgradeCondition(building);
}

std::int64_t getBuildUpgradeExtraDiamond(int building) {
  // A copy, whose amounts shrink to what is lacking: 500 needed with 200 held leaves 300, with 800
  // held 0. The floor of 0 keeps a surplus of one resource from counting against the lack of
  // another.
  std::vector<Triple> missing = SlgBuildLvConfig.up_need_reource(lvidOf(building));
  for (Triple& resource : missing) {
    resource.amount =
        std::max(resource.amount - static_cast<double>(city().getResourceNum(resource.id)), 0.0);
  }
  return getUpgradeResDiamondCost(missing);
}

std::int64_t getBuildingUpgradeRightNowCost(int building) {
  const double time = getBuildingUpgradeNeedTimeByLvid(lvidOf(building));
  // The free part at the end is taken off before the time is priced; a fraction in the price is
  // cut off.
  const double free = city().getQueue(E_UPGRADE_KIND::BUILDING).getFreeTime();
  return getBuildUpgradeExtraDiamond(building) +
         static_cast<std::int64_t>(getPriceOfTime(time - free).amount);
}

// --- technologies ---

double getTechUpgradeNeedTimeByLvid(std::int64_t lvid) {
  // The speed is a factor on the time, so a smaller one is faster: 1000 seconds at 0.8 take 800.
  return static_cast<double>(SlgTechLvConfig.need_time(lvid)) * Game->slgCom->getParams().tech_speed;
}

bool isTechUnlocked(int technology, int level) {
  return std::ranges::all_of(
      SlgTechLvConfig.up_need_tech(getTechLvid(technology, level)), [](const Pair& needed) {
        return city().checkTechLv(static_cast<int>(needed.first), static_cast<int>(needed.second));
      });
}

bool isResEnoughToUpgrade(int technology, int level) {
  return Game->checkConditionList(SlgTechLvConfig.up_need_reource(getTechLvid(technology, level)));
}

bool isTechCanUpgrade(int technology) {
  // Level and lvid come from this one copy, so all the checks below speak of the same level.
  const TechData data = city().getTechData(technology);
  return data.lv < TechMaxLevel && !city().getQueue(E_UPGRADE_KIND::TECH).isFull() &&
         isTechUnlocked(technology, data.lv) &&
         Game->checkConditionList(SlgTechLvConfig.up_condition(data.getLvid())) &&
         std::ranges::all_of(SlgTechLvConfig.up_need_builds(data.getLvid()), [](const Pair& needed) {
           // The entry names a type, and the first building of that type must have the level.
           const int building = city().getFirstBuildingId(static_cast<int>(needed.first));
           return city().getBuildingLv(building) >= needed.second;
         });
}
