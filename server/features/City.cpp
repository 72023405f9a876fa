#include <map>

#include "server/Feature.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

/// The players' home cities.
class City : public Feature {
 public:
  explicit City(GameServer& server) : Feature(server) { commands<City>({{31000, &City::tell}}); }

 private:
  Value tell(Player&, const Value&) {
    // As it is founded: one building of each kind, and something to build with.
    Value::List buildings;
    for (const int type : {E_BUILDING_TYPE::DONGFU, E_BUILDING_TYPE::CANGKU, E_BUILDING_TYPE::SPRING,
                           E_BUILDING_TYPE::TREE, E_BUILDING_TYPE::GRASS}) {
      buildings.push_back(Value::record({{"id", type * 10 + 1}, {"lv", 1}}));
    }
    Value::List resources;
    for (const int resource : {E_BUILDING_SOURCE::SPRING, E_BUILDING_SOURCE::LEAF, E_BUILDING_SOURCE::GRASS,
                               E_BUILDING_SOURCE::CRYSTAL}) {
      resources.push_back(Value::record({{"id", resource}, {"num", 5000}}));
    }
    return Value::record({{"building", buildings}, {"resource", resources}});
  }
};

const FeatureEntry<City> featureEntry;

}  // namespace
}  // namespace server
