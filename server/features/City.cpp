#include <set>

#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

/// The players' home cities.
class City : public Feature {
 public:
  explicit City(GameServer& server) : Feature(server) { commands<City>({{31000, &City::tell}}); }

 private:
  Value tell(Player& player, const Value&) {
    using namespace E_BUILDING_TYPE;
    static const std::set<int> founded{DONGFU, CANGKU, SPRING, TREE, GRASS};
    constexpr int kFarLevel = 15;
    Value::List buildings;
    for (int type = DONGFU; type <= JULINGTAI; ++type) {
      if (player.isNewcomer && !founded.contains(type)) continue;
      buildings.push_back(Value::record({{"id", type * 10 + 1}, {"lv", player.isNewcomer ? 1 : kFarLevel}}));
    }
    Value::List technologies;
    for (const int team : {16, 19, 21, 22}) {
      if (!player.isNewcomer) technologies.push_back(Value::record({{"id", team}, {"lv", 1}}));
    }
    Value::List resources;
    for (const int resource : {E_BUILDING_SOURCE::SPRING, E_BUILDING_SOURCE::LEAF, E_BUILDING_SOURCE::GRASS,
                               E_BUILDING_SOURCE::CRYSTAL}) {
      resources.push_back(Value::record({{"id", resource}, {"num", 5000}}));
    }
    return Value::record({{"building", buildings}, {"tech_info", technologies}, {"resource", resources}});
  }
};

const FeatureEntry<City> featureEntry;

}  // namespace
}  // namespace server
