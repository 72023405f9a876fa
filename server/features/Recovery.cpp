#include <map>
#include <utility>

#include "config/RecoverConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {
struct Wait {
  double due = 0;          // when the next bit comes, 0 while nothing is missing
  std::int64_t known = 0;  // how much the client was told of together with that time
};
KEPT(Wait, due, known)
struct Waits {
  std::map<int, Wait> all;  // by what comes back
};
KEPT(Waits, all)

/// Gives players back, bit by bit, what they spend of their strength: mana, chances in the arena and so on.
/// Neighbours spend nothing.
class Recovery : public Feature {
 public:
  explicit Recovery(GameServer& server) : Feature(server) { wait(); }

 private:
  void wait() {
    server_.at(server_.now() + 1, {this, [this] {
                                     wait();
                                     for (const auto& [account, player] : server_.players()) {
                                       if (!server_.isNeighbour(*player)) recover(*player);
                                     }
                                   }});
  }

  void recover(Player& player) {
    for (const RecoverConfigRow& row : RecoverConfig.getRows()) {
      if (row.revover_num.empty()) continue;
      const int id = static_cast<int>(row.id);
      const auto interval = static_cast<double>(row.interval);
      auto& [due, known] = player.of<Waits>().all[id];
      std::int64_t held = player.has(E_ROLE_ATTR_TYPE::RECOVER, id);
      const bool hasCome = due > 0 && server_.now() >= due;
      if (hasCome) {
        std::int64_t amount = 0;  // much, when nobody has looked for a long time
        for (; due <= server_.now() && (amount == 0 || held + amount < row.limit); due += interval) {
          amount += row.revover_num.front();
        }
        player.grant({{E_ROLE_ATTR_TYPE::RECOVER, id, static_cast<double>(amount)}},
                     E_SOURCE::SOURCE_RECOVER);
        held += amount;
      }
      const bool isFull = held >= row.limit;
      if (isFull && due == 0) continue;
      const bool hasChanged = isFull || hasCome || due == 0;
      if (isFull) {
        due = 0;
      } else if (due == 0) {
        due = server_.now() + interval;
      }
      // What he has spent meanwhile was told without the time.
      if (std::exchange(known, held) == held && !hasChanged) continue;
      player.push(Cmd::update_player_attr,
                  Value::record({{"attr_list", Value::list({describe(player, id, due)})}}));
    }
  }

  static Value describe(const Player& player, int id, double due) {
    return Value::record({{"type", E_ROLE_ATTR_TYPE::RECOVER},
                          {"subtype", id},
                          {"value", player.has(E_ROLE_ATTR_TYPE::RECOVER, id)},
                          {"time", due}});
  }
};

const FeatureEntry<Recovery> recoveryEntry;

}  // namespace
}  // namespace server
