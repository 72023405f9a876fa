#include "server/City.h"

#include <algorithm>
#include <set>

#include "config/SlgBuildLvConfig.h"
#include "config/SystemParamConfig.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"

using engine::Value;

namespace server {
namespace {

/// 0 for a building that he doesn't have.
int levelOf(const Player& player, int building) {
  using namespace E_BUILDING_TYPE;
  static const std::set<int> founded{DONGFU, CANGKU, SPRING, TREE, GRASS, JULINGTAI};
  constexpr int kFarLevel = 15;
  if (!player.isNewcomer) return kFarLevel;
  return founded.contains(building) ? 1 : 0;
}

/// The technologies of those who have come far.
constexpr int kTeams[] = {16, 19, 21, 22};

/// What a building allows at its level.
std::int64_t limitOf(const Player& player, int building, int kind) {
  const std::int64_t row = building * 100 + levelOf(player, building);
  if (!SlgBuildLvConfig.find(row)) return 0;
  const auto& limits = SlgBuildLvConfig.limit_param(row, kind);
  return limits.empty() ? 0 : static_cast<std::int64_t>(limits.front().amount);
}

/// The players' home cities.
class City : public Feature {
 public:
  explicit City(GameServer& server) : Feature(server) {
    commands<City>({{31000, &City::tell}, {31025, &City::tellAllowances}});
  }

 private:
  Value tell(Player& player, const Value&) {
    Value::List buildings;
    for (int type = E_BUILDING_TYPE::DONGFU; type <= E_BUILDING_TYPE::JULINGTAI; ++type) {
      const int level = levelOf(player, type);
      if (level > 0) buildings.push_back(Value::record({{"id", type * 10 + 1}, {"lv", level}}));
    }
    Value::List technologies;
    for (const int team : kTeams) {
      if (!player.isNewcomer) technologies.push_back(Value::record({{"id", team}, {"lv", 1}}));
    }
    Value::List resources;
    for (const int resource : {E_BUILDING_SOURCE::SPRING, E_BUILDING_SOURCE::LEAF, E_BUILDING_SOURCE::GRASS,
                               E_BUILDING_SOURCE::CRYSTAL}) {
      resources.push_back(Value::record({{"id", resource}, {"num", 5000}}));
    }
    return Value::record({{"building", buildings},
                          {"tech_info", technologies},
                          {"resource", resources},
                          {"soldier_num", soldiersOf(player)}});
  }

  Value tellAllowances(Player& player, const Value&) {
    return Value::record({{"equip_limit", equipLimitOf(player)},
                          {"soldier_lv", 1},
                          {"soldier_max", soldiersOf(player)},
                          {"att_renew", 3}});
  }
};

const FeatureEntry<City> featureEntry;

}  // namespace

int buildingLevelOf(Player& player, int type) { return levelOf(player, type); }

int technologyLevelOf(Player& player, int technology) {
  return !player.isNewcomer && std::ranges::count(kTeams, technology) > 0 ? 1 : 0;
}

int equipLimitOf(const Player& player) {
  return static_cast<int>(limitOf(player, E_BUILDING_TYPE::TIEJIANGPU, E_BUILDING_LIMIT_TYPE::EQUIPLV));
}

std::int64_t soldiersOf(const Player& player) {
  return limitOf(player, E_BUILDING_TYPE::DONGFU, E_BUILDING_LIMIT_TYPE::SOLDIER);
}

int companionLimitOf(const Player& player) {
  const int level = levelOf(player, E_BUILDING_TYPE::JULINGTAI);
  return level > 0 ? SystemParamConfig.value(109)[static_cast<std::size_t>(level) - 1].toInt<int>() : 0;
}

}  // namespace server
