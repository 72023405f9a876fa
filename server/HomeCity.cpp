/*
 * Reckons what a player's home city holds and allows, from his building and technology levels, his
 * VIP level, the caves of his league and the area around his castle, and turns it into messages
 * for his client. The state is the player's `HomeCity`, along with the resources he holds as
 * attributes. Limits are looked up anew in the config tables at each call, so a new level counts
 * at once. Output is different: a store is an amount and a moment, and what has grown since is
 * reckoned with the current bonus. So `settleOutput` has to run before something changes that
 * bonus.
 */
#include "server/HomeCity.h"

#include <algorithm>

#include "config/ConvergerConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "config/VipConfig.h"
#include "config/WorldAreaConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/CityOutput.h"
#include "rules/CompanionGrowth.h"
#include "rules/Technologies.h"
#include "server/Player.h"
#include "server/world/Castles.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

/// What his VIP level gives his city.
namespace Privilege {
// These numbers are the kinds by which `privilegeOf` looks up the VIP table, so they can't be
// renumbered here alone. Some give minutes, some places in a queue and some whole percents; the
// caller converts them.
enum Type {
  BuildingFreeMinutes = 1,
  TechnologyFreeMinutes = 2,
  BuildingPlaces = 3,
  TechnologyPlaces = 4,
  MarchPercent = 5,
  CollectPercent = 6,
  OutputPercent = 8,
};
}  // namespace Privilege

std::int64_t privilegeOf(const Player& player, int kind) {
  const std::int64_t vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
  return VipConfig.findPrvgeCount(vip, E_VIP_PRVGE_TYPE::SLG_PRV, kind);
}

/// Speeds and factors are written in ten-thousandths.
constexpr int kPercent = 100;

// Adds three sources in ten-thousandths; only the VIP share comes in whole percents and has to be
// scaled. With 1000 from technologies, 5 percent from VIP and 300 from caves it gives 1000 + 500 +
// 300 = 1800, which `settleOutput` turns into a factor of 1.18.
std::int64_t outputBonusOf(Player& player, int resource) {
  const auto& ofCaves = player.of<HomeCity>().caveBonuses;
  const auto cave = ofCaves.find(resource);
  return technologyEffectOf(player, E_TECHDEV_ATTR_TYPE::RESOURCE_SPEED, resource) +
         privilegeOf(player, Privilege::OutputPercent) * kPercent +
         (cave == ofCaves.end() ? 0 : cave->second);
}

/// Of technologies that each allow more than the one before.
std::int64_t highestEffectOf(Player& player, int kind) {
  // The largest counts, not the sum: effects of 2 and 3 give 3, where `technologyEffectOf` would
  // add them up. It stays 0 when no technology has an effect of this kind.
  std::int64_t highest = 0;
  for (const auto& [technology, level] : player.of<HomeCity>().technologies) {
    for (const Triple& effect : SlgTechLvConfig.dev_attr(getTechLvid(technology, level))) {
      if (effect.type == kind) highest = std::max(highest, static_cast<std::int64_t>(effect.amount));
    }
  }
  return highest;
}

/// What `valueOf` says for each id, as the protocol lists it.
template <class ValueOf>
Value listFactors(int first, ValueOf valueOf) {
  // Relies on the resource ids running without a gap up to `CRYSTAL`, which is included. `first`
  // decides whether silver, at 0, is listed too.
  Value::List list;
  for (int id = first; id <= E_BUILDING_SOURCE::CRYSTAL; ++id) {
    list.push_back(Value::record({{"id", id}, {"value", valueOf(id)}}));
  }
  return list;
}

Value listQueue(const std::vector<Upgrade>& queue) {
  Value::List list;
  for (const Upgrade& upgrade : queue) {
    // An upgrade that still waits goes out with a `complete_time` of 0, and the list keeps the
    // order of the queue.
    list.push_back(Value::record(
        {{"id", upgrade.id}, {"complete_time", upgrade.end}, {"total_time", upgrade.duration}}));
  }
  return list;
}

}  // namespace

// Goes through all buildings because a type can have several, told apart by the last digit of
// their ids. Levels 3, 5 and 4 give 5.
int buildingLevelOf(Player& player, int type) {
  int highest = 0;
  for (const auto& [id, building] : player.of<HomeCity>().buildings) {
    if (getBuildingType(id) == type) highest = std::max(highest, building.level);
  }
  return highest;
}

int technologyLevelOf(Player& player, int technology) {
  const auto& known = player.of<HomeCity>().technologies;
  const auto found = known.find(technology);
  return found == known.end() ? 0 : found->second;
}

std::int64_t buildingLimitOf(Player& player, int type, int kind, int id) {
  const int level = buildingLevelOf(player, type);
  // Level 0 means that he has no such building, so there is no row to look up and nothing is
  // allowed.
  if (level == 0) return 0;
  const auto& limits = SlgBuildLvConfig.limit_param(getBuildingLvidByType(type, level), kind);
  // A limit can list several ids, such as one capacity for each resource. An id that isn't listed
  // gives 0, just like a missing building.
  const auto found = std::ranges::find(limits, id, &Triple::id);
  return found == limits.end() ? 0 : static_cast<std::int64_t>(found->amount);
}

std::int64_t technologyEffectOf(Player& player, int kind, int id) {
  // The cast drops a fraction of the sum.
  return static_cast<std::int64_t>(developmentBy(player.of<HomeCity>().technologies, kind, id));
}

int equipLimitOf(Player& player) {
  return static_cast<int>(
      buildingLimitOf(player, E_BUILDING_TYPE::TIEJIANGPU, E_BUILDING_LIMIT_TYPE::EQUIPLV));
}

int companionLimitOf(Player& player) {
  return getCompanionLimit(buildingLevelOf(player, E_BUILDING_TYPE::JULINGTAI));
}

std::vector<Triple> openStockOf(Player& player) {
  using namespace E_BUILDING_LIMIT_TYPE;
  std::vector<Triple> open;
  for (int resource = E_BUILDING_SOURCE::SPRING; resource <= E_BUILDING_SOURCE::CRYSTAL; ++resource) {
    // What he holds beyond the warehouse's capacity doesn't count as open. With 1200 held, a
    // capacity of 1000 and 300 hidden, 700 are open, not 900.
    const std::int64_t held = std::min(player.has(E_ROLE_ATTR_TYPE::RESOURCE, resource),
                                       buildingLimitOf(player, E_BUILDING_TYPE::CANGKU, CAPACITY, resource));
    const std::int64_t hidden =
        getHiddenStock(buildingLimitOf(player, E_BUILDING_TYPE::CANGKU, PROTECT_NUM, resource),
                       player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP));
    // A resource that is hidden entirely gets no entry, so the list can be empty and its amounts
    // are above 0.
    if (held > hidden) {
      open.push_back({E_ROLE_ATTR_TYPE::RESOURCE, resource, static_cast<double>(held - hidden)});
    }
  }
  return open;
}

std::int64_t soldiersOf(Player& player) { return player.of<HomeCity>().soldiers; }

std::int64_t soldierGradeOf(Player& player) {
  // Grade 1 is the least, also for somebody without any technology that raises it.
  return std::max<std::int64_t>(highestEffectOf(player, E_TECHDEV_ATTR_TYPE::SOLDIER_GRADE), 1);
}

void fillWarehouse(Player& player, double share) {
  for (int resource = E_BUILDING_SOURCE::SPRING; resource <= E_BUILDING_SOURCE::CRYSTAL; ++resource) {
    const auto room =
        buildingLimitOf(player, E_BUILDING_TYPE::CANGKU, E_BUILDING_LIMIT_TYPE::CAPACITY, resource);
    const double stock = std::floor(static_cast<double>(room) * share);
    const auto held = static_cast<double>(player.has(E_ROLE_ATTR_TYPE::RESOURCE, resource));
    // Grants the difference, which is negative when he holds more than the share. With room for
    // 1000 and a share of 0.25 the stock is 250: who holds 100 gets 150, and who holds 400 loses
    // 150.
    player.grant({{E_ROLE_ATTR_TYPE::RESOURCE, resource, stock - held}});
  }
}

void foundCity(Player& player, int level, double now) {
  using namespace E_BUILDING_TYPE;
  constexpr double kStart = 0.25;
  auto& city = player.of<HomeCity>();
  // The castle has to stand first, as `addUnlocked` reads its level to find out what else there
  // is. The warehouse comes only with that call, and without one `fillWarehouse` would see no room
  // and bring every resource down to 0.
  city.buildings = {{DONGFU * 10 + 1, Building{.level = level}}};
  addUnlocked(player, level, now);
  // Multiplies before it divides, to stay exact in whole numbers: a limit of 1000 gives 800
  // soldiers, while 4 / 5 by itself would be 0.
  city.soldiers = buildingLimitOf(player, DONGFU, E_BUILDING_LIMIT_TYPE::SOLDIER) * 4 / 5;
  fillWarehouse(player, kStart);
}

void addUnlocked(Player& player, int level, double now) {
  using namespace E_BUILDING_TYPE;
  const std::int64_t castle = getBuildingLvidByType(DONGFU, buildingLevelOf(player, DONGFU));
  auto& city = player.of<HomeCity>();
  for (const Triple& unlocked :
       SlgBuildLvConfig.limit_param(castle, E_BUILDING_LIMIT_TYPE::BUILDING_UNLOCK)) {
    // Type 12 with an amount of 3 gives the ids 121, 122 and 123. Only one digit is left for the
    // index, so a tenth building would run into the ids of the next type.
    for (int index = 1; index <= static_cast<int>(unlocked.amount); ++index) {
      // Producing buildings start their store now; from 0 they would be credited with output since
      // the epoch.
      const double since = isProducing(unlocked.id) ? now : 0;
      // `try_emplace` leaves buildings that he already has as they are, with their level and
      // store, so this can be called again whenever the castle has risen.
      city.buildings.try_emplace(unlocked.id * 10 + index, Building{level, {0, since}});
    }
  }
  for (const ConvergerConfigRow& row : ConvergerConfig.getRows()) {
    // Read after the buildings have been added, so that a training ground unlocked just now brings
    // its free places along. Places that exist keep their companions.
    const bool isFree = row.cost == 0 && row.converger_lv <= buildingLevelOf(player, JULINGTAI);
    if (isFree) city.training.try_emplace(static_cast<int>(row.id));
  }
  // Summed up afresh from all buildings, so repeated calls don't count any twice. What the castle
  // has lost stays untouched.
  city.castle.total = 0;
  for (const auto& [id, building] : city.buildings) {
    const std::int64_t row = getBuildingLvidByType(getBuildingType(id), building.level);
    city.castle.total += SlgBuildLvConfig.build_prosperity(row);
  }
}

void addSoldiers(Player& player, std::int64_t count) {
  player.of<HomeCity>().soldiers += count;
  // Sends the new total, not the change.
  player.push(Cmd::soldiers,
              Value::record({{"soldier_num", soldiersOf(player)}, {"soldier_lv", soldierGradeOf(player)}}));
}

void settleOutput(Player& player, double now) {
  auto& city = player.of<HomeCity>();
  for (auto& [id, building] : city.buildings) {
    const std::int64_t row = getBuildingLvidByType(getBuildingType(id), building.level);
    const auto& output = SlgBuildLvConfig.limit_param(row, E_BUILDING_LIMIT_TYPE::OUTPUT);
    // Buildings that produce nothing keep their store as it is.
    if (output.empty()) continue;
    const double factor = 1 + static_cast<double>(outputBonusOf(player, output.front().id)) / 10000;
    // The amount and its moment must move together: with the old moment, the same hours would be
    // credited again at the next reckoning. A bonus of 2500 makes the factor 1.25.
    building.store = {calcCityOutput(row, building.store, factor, city.castle, now).stored, now};
  }
}

void setCaveBonuses(Player& player, const std::map<int, std::int64_t>& bonuses, double now) {
  auto& city = player.of<HomeCity>();
  // The same bonuses again change nothing, so neither the stores nor the client are bothered.
  if (city.caveBonuses == bonuses) return;
  // Has to come before the assignment, because `outputBonusOf` reads the city's current bonuses.
  // Otherwise the hours already past would be reckoned at the new rate.
  settleOutput(player, now);
  city.caveBonuses = bonuses;
  // The client needs both: the settled stores to start from, and the allowances with the new
  // output bonus.
  player.push(Cmd::building_queue, describeBuildings(city));
  player.push(Cmd::slg_params, describeAllowances(player));
}

Value describeProsperity(const HomeCity& city) {
  return Value::record({{"reduce_prosperity", city.castle.lost},
                        {"ttl_prosperity", city.castle.total},
                        {"last_recover_time", city.castle.since}});
}

Value describeBuildings(const HomeCity& city) {
  Value::List buildings;
  for (const auto& [id, building] : city.buildings) {
    // `resource_had` is the amount at `resource_time`, not at the moment of sending.
    buildings.push_back(Value::record({{"id", id},
                                       {"lv", building.level},
                                       {"resource_had", building.store.amount},
                                       {"resource_time", building.store.since}}));
  }
  return Value::record(
      {{"code", 0}, {"upgrade_queue", listQueue(city.buildingQueue)}, {"building", buildings}});
}

Value describeTechnologies(const HomeCity& city) {
  Value::List technologies;
  for (const auto& [id, level] : city.technologies) {
    technologies.push_back(Value::record({{"id", id}, {"lv", level}}));
  }
  return Value::record(
      {{"code", 0}, {"tech_info", technologies}, {"tech_queue", listQueue(city.technologyQueue)}});
}

Value listTraining(const HomeCity& city) {
  Value::List places;
  for (const auto& [id, place] : city.training) {
    places.push_back(Value::record({{"id", id}, {"att_tid", place.companion}, {"start_time", place.since}}));
  }
  return places;
}

// Settles nothing itself; each store goes out with the moment at which it was last reckoned.
void tellProsperity(Player& player) {
  const HomeCity& city = player.of<HomeCity>();
  player.push(Cmd::prosperity, describeProsperity(city));
  player.push(Cmd::building_queue, describeBuildings(city));
}

/// What the area gives in which his castle stands, if he has one, in ten-thousandths.
std::int64_t areaBonusOf(Player& player, std::size_t kind) {
  const auto* const area = WorldAreaConfig.find(calcGridAreaIdByKey(Castles::posOf(player)));
  // An area without a row, or with a shorter list of bonuses, gives 0.
  return area && kind < area->area_buff.size() ? area->area_buff[kind] : 0;
}

Value describeAllowances(Player& player) {
  // These are positions in `area_buff`, from 0, so their order has to match the table.
  enum AreaBonus { Collecting, Marching, Loading };
  using namespace E_BUILDING_LIMIT_TYPE;
  using namespace E_TECHDEV_ATTR_TYPE;
  constexpr int kMinute = 60;
  const auto collectBonus = [&](int id) {
    return technologyEffectOf(player, COLLECT_SPEED, id) +
           privilegeOf(player, Privilege::CollectPercent) * kPercent + areaBonusOf(player, Collecting);
  };
  const auto capacity = [&](int id) {
    return buildingLimitOf(player, E_BUILDING_TYPE::CANGKU, CAPACITY, id);
  };
  // Units differ by field: the free times are turned from minutes into seconds, so 5 become 300,
  // while speeds, loading and `res_per_hour` are bonuses in ten-thousandths. `res_max` holds plain
  // amounts.
  return Value::record({
      {"code", 0},
      {"build_free", privilegeOf(player, Privilege::BuildingFreeMinutes) * kMinute},
      {"tech_free", privilegeOf(player, Privilege::TechnologyFreeMinutes) * kMinute},
      {"build_queue", privilegeOf(player, Privilege::BuildingPlaces)},
      {"tech_queue", privilegeOf(player, Privilege::TechnologyPlaces)},
      {"build_speed", technologyEffectOf(player, BUILDING_SPEED)},
      {"tech_speed", 0},
      {"expedition_speed", technologyEffectOf(player, MARCH_SPEED) +
                               privilegeOf(player, Privilege::MarchPercent) * kPercent +
                               areaBonusOf(player, Marching)},
      {"loading", areaBonusOf(player, Loading)},
      {"collect_speed", listFactors(0, collectBonus)},  // 0 is silver
      {"res_per_hour", listFactors(1, [&](int id) { return outputBonusOf(player, id); })},
      {"res_max", listFactors(1, capacity)},
      {"soldier_lv", soldierGradeOf(player)},
      {"soldier_max", buildingLimitOf(player, E_BUILDING_TYPE::DONGFU, SOLDIER)},
      {"equip_limit", equipLimitOf(player)},
      {"exp_min", buildingLimitOf(player, E_BUILDING_TYPE::JULINGTAI, ADD_EXP_MIN)},
      {"att_renew", highestEffectOf(player, REBORTH)},
  });
}

}  // namespace server
