#include "config/RecoverConfig.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

/// Gives players back, bit by bit, what they spend of their strength: mana, chances in the arena and so on.
class Recovery : public Feature {
 public:
  explicit Recovery(GameServer& server) : Feature(server) { wait(); }

 private:
  struct Waits {
    std::map<int, double> next;  // when the next bit of each thing comes, 0 while nothing is missing
  };

  void wait() {
    server_.at(server_.now() + 1, {this, [this] {
                                     for (const auto& [account, player] : server_.players()) recover(*player);
                                     wait();
                                   }});
  }

  void recover(Player& player) {
    for (const RecoverConfigRow& row : RecoverConfig.getRows()) {
      if (row.revover_num.empty()) continue;
      const int id = static_cast<int>(row.id);
      double& due = player.of<Waits>().next[id];
      if (due > 0 && server_.now() < due) continue;
      if (due > 0) {
        const auto amount = static_cast<double>(row.revover_num.front());
        player.grant({{E_ROLE_ATTR_TYPE::RECOVER, id, amount}}, E_SOURCE::SOURCE_RECOVER);
      }
      const bool isFull = player.has(E_ROLE_ATTR_TYPE::RECOVER, id) >= row.limit;
      if (isFull && due == 0) continue;
      due = isFull ? 0 : server_.now() + static_cast<double>(row.interval);
      player.push(11001, Value::record({{"attr_list", Value::list({describe(player, id, due)})}}));
    }
  }

  static Value describe(const Player& player, int id, double due) {
    return Value::record({{"type", E_ROLE_ATTR_TYPE::RECOVER},
                          {"subtype", id},
                          {"value", player.has(E_ROLE_ATTR_TYPE::RECOVER, id)},
                          {"time", due}});
  }
};

const FeatureEntry<Recovery> featureEntry;

}  // namespace
}  // namespace server
