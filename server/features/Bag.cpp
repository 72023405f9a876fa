#include "server/Feature.h"
#include "server/Player.h"

using engine::Value;

namespace server {
namespace {

/// Tells players what is in their bags.
class Bag : public Feature {
 public:
  explicit Bag(GameServer& server) : Feature(server) { commands<Bag>({{13000, &Bag::list}}); }

 private:
  Value list(Player& player, const Value&) { return Value::record({{"item_list", player.listTools()}}); }
};

const FeatureEntry<Bag> featureEntry;

}  // namespace
}  // namespace server
