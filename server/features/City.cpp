/*
 * Answers requests to see a home city, empty its stores, make soldiers, buy a shield and restore
 * prosperity, and founds the city when a player begins. All of this works on the player's
 * HomeCity. Where something has to be paid, the request is checked first, then the price is spent,
 * and the city changes after that has succeeded. Collecting and restoring settle the output up to
 * now before they change the city.
 */
#include <algorithm>
#include <cmath>

#include "config/SlgBuildLvConfig.h"
#include "config/SlgSoldierConfig.h"
#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"

using engine::Value;

namespace server {
namespace {

std::int64_t capacityOf(Player& player, int resource) {
  return buildingLimitOf(player, E_BUILDING_TYPE::CANGKU, E_BUILDING_LIMIT_TYPE::CAPACITY, resource);
}
std::int64_t roomForSoldiers(Player& player) {
  return buildingLimitOf(player, E_BUILDING_TYPE::DONGFU, E_BUILDING_LIMIT_TYPE::SOLDIER);
}

/// What the players' home cities yield, and what protects them. `CityWorks` lets them grow.
class City : public Feature {
 public:
  explicit City(GameServer& server) : Feature(server) {
    commands<City>({{Cmd::building_info, &City::tell},
                    {Cmd::collect_output, &City::collect},
                    {Cmd::make_soldiers, &City::makeSoldiers},
                    {Cmd::shield_city, &City::shield},
                    {Cmd::slg_params, &City::tellAllowances},
                    {Cmd::buy_prosperity, &City::restoreProsperity}});
  }

  /// Who has come far has a city to match. A newcomer's has been left alone for some time, so that there is
  /// something to gather.
  void begin(Player& player) override {
    constexpr int kFarLevel = 15;
    constexpr double kAlone = 8 * 3600;
    if (player.isNewcomer) return foundCity(player, 1, server_.now() - kAlone);
    // A technology that isn't in the map counts as level 0, so these are the ones that CityWorks
    // takes as known.
    for (const int technology : {12, 16, 19, 21, 22, 101, 103, 104, 112, 113, 114})
      player.of<HomeCity>().technologies[technology] = 1;
    foundCity(player, kFarLevel, server_.now());
  }

 private:
  Value tell(Player& player, const Value&) {
    const auto& city = player.of<HomeCity>();
    Value::Record all{{"resource", player.listResources()},
                      {"conveger", listTraining(city)},
                      {"safe_time", city.shieldEnd},
                      {"soldier_num", city.soldiers}};
    // Their fields lie beside the four above rather than in records of their own.
    for (const Value& part :
         {describeBuildings(city), describeTechnologies(city), describeProsperity(city)}) {
      all.insert(part.fields().begin(), part.fields().end());
    }
    return all;
  }

  Value tellAllowances(Player& player, const Value&) { return describeAllowances(player); }

  /// Takes what one building has stored, or all of a type, as far as the warehouse has room.
  Value collect(Player& player, const Value& request) {
    const int type = request["type"].toInt<int>();
    const std::int64_t index = request["index"].toInt();
    auto& city = player.of<HomeCity>();
    settleOutput(player, server_.now());
    double collected = 0;
    for (auto& [id, building] : city.buildings) {
      // An index of 0 takes all buildings of the type; otherwise it is the last digit of the
      // building's id, so index 2 picks 42 if its type fits.
      if (getBuildingType(id) != type || (index != 0 && id % 10 != index)) continue;
      const auto& output = SlgBuildLvConfig.limit_param(getBuildingLvidByType(type, building.level),
                                                        E_BUILDING_LIMIT_TYPE::OUTPUT);
      if (output.empty()) continue;
      const int resource = output.front().id;
      // Read anew for each building, since what was just granted takes up room.
      const std::int64_t room =
          capacityOf(player, resource) - player.has(E_ROLE_ATTR_TYPE::RESOURCE, resource);
      // With 500 stored and room for 200, 300 stay behind. A warehouse that is over its limit
      // gives negative room, which becomes 0.
      const std::int64_t taken = std::clamp<std::int64_t>(room, 0, building.store.amount);
      if (taken == 0) continue;
      building.store.amount -= taken;
      player.grant({{E_ROLE_ATTR_TYPE::RESOURCE, resource, static_cast<double>(taken)}});
      collected += static_cast<double>(taken);
    }
    player.push(Cmd::building_queue, describeBuildings(city));
    return code(collected > 0 ? 0 : kFailed);
  }

  Value makeSoldiers(Player& player, const Value& request) {
    const std::int64_t count = request["num"].toInt();
    auto& city = player.of<HomeCity>();
    // A count below 1 must not get through: it would bring the cost to zero or below.
    if (count <= 0 || city.soldiers + count > roomForSoldiers(player)) return code(kFailed);
    const std::int64_t grade = soldierGradeOf(player);
    std::vector<Triple> cost = SlgSoldierConfig.need_reource(grade);
    // The table's cost is for one soldier: 20 of a resource become 100 for five.
    for (Triple& each : cost) each.amount *= static_cast<double>(count);
    if (const int missing = player.spend(cost)) return code(missing);
    city.soldiers += count;
    player.push(Cmd::soldiers, Value::record({{"soldier_num", city.soldiers}, {"soldier_lv", grade}}));
    player.push(Cmd::lineup_soldiers, Value::record({{"num", city.soldiers}}));
    return code(0);
  }

  /// Hours that are bought add to those that are left. They tire the player.
  Value shield(Player& player, const Value& request) {
    constexpr double kHour = 3600;
    // Pairs of hours and the fatigue they cost; hours that no pair offers are refused.
    const Value& offers = SystemParamConfig.value(106);
    const auto offer = std::ranges::find_if(
        offers.items(), [&](const Value& each) { return each[0].toInt() == request["hours"].toInt(); });
    if (offer == offers.items().end()) return code(kFailed);
    const Triple strength{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::FATIGUE, (*offer)[1].toReal()};
    if (const int missing = player.spend({strength})) return code(missing);
    double& end = player.of<HomeCity>().shieldEnd;
    // With two hours left, eight more end ten hours from now. A shield that has run out counts
    // from now, not from its old end.
    end = std::max(end, server_.now()) + (*offer)[0].toReal() * kHour;
    player.push(Cmd::city_shield, Value::record({{"safe_time", end}}));
    return code(0);
  }

  /// First tells the price of all that is missing.
  Value restoreProsperity(Player& player, const Value& request) {
    constexpr std::int64_t kPointsForGold = 10;
    Prosperity& castle = player.of<HomeCity>().castle;
    const std::int64_t missing = castle.total - castle.getCurrent(server_.now());
    // Rounds up, so 25 missing points cost 3, and none cost 0.
    const std::int64_t price = (missing + kPointsForGold - 1) / kPointsForGold;
    // Any op but 1 just asks for the price. After paying, the reply still gives the price and
    // points from before, which is what was bought.
    if (request["op"].toInt() == 1 && missing > 0) {
      const Triple money{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND,
                         static_cast<double>(price)};
      if (const int shortage = player.spend({money})) return code(shortage);
      // Settled while the loss still stands; the other way round, the time that is past would be
      // reckoned with the restored prosperity.
      settleOutput(player, server_.now());
      castle.lost = 0;
      tellProsperity(player);
    }
    return Value::record({{"code", 0}, {"cost_gold", price}, {"add_num", missing}});
  }
};

const FeatureEntry<City> cityEntry;

}  // namespace
}  // namespace server
