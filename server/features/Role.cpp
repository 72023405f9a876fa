#include "server/Feature.h"
#include "server/Player.h"

using engine::Value;

namespace server {
namespace {

/// Tells players who they are and what they hold.
class Role : public Feature {
 public:
  explicit Role(GameServer& server) : Feature(server), openTime_(static_cast<std::int64_t>(server.now())) {
    commands<Role>({
        {11009, &Role::tellServer},
    });
  }

  void enter(Player& player) override {
    player.push(11000, Value::record({{"player_info", Value::record({{"uid", player.id},
                                                                     {"player_name", player.name},
                                                                     {"sex", 1},
                                                                     {"league", 0},
                                                                     {"attr", player.listAmounts()}})}}));
  }

 private:
  Value tellServer(Player&, const Value&) { return Value::record({{"open_time", openTime_}}); }

  std::int64_t openTime_;
};

const FeatureEntry<Role> entry;

}  // namespace
}  // namespace server
