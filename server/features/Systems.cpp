#include <algorithm>

#include "config/GameSystemConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"

using engine::Value;

namespace server {
namespace {

/// Opens the systems that the client leaves to the server, once the player is as far as their conditions say.
class Systems : public Feature {
 public:
  explicit Systems(GameServer& server) : Feature(server) {
    commands<Systems>({{Cmd::func_list, &Systems::list}});
  }
  void onAdvance(Player& player) override { player.push(Cmd::func_list, list(player, {})); }

 private:
  Value list(Player& player, const Value&) {
    const auto isMet = [&player](const Triple& condition) {
      return static_cast<double>(player.has(condition.type, condition.id)) >= condition.amount;
    };
    Value::List ids;
    for (const GameSystemConfigRow& system : GameSystemConfig.getRows()) {
      if (system.from_server > 0 && std::ranges::all_of(system.condition, isMet)) ids.push_back(system.id);
    }
    return Value::record({{"func_list", ids}});
  }
};

const FeatureEntry<Systems> systemsEntry;

}  // namespace
}  // namespace server
