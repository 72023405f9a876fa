#include <set>

#include "config/ActivityConfig.h"
#include "config/ActivityContentConfig.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kStageAwards = 207;
constexpr int kList = 21050;
constexpr int kUpdate = 21051;

struct Claims {
  std::set<std::int64_t> taken;
};

/// Activities and their rewards. So far there is one, which rewards how far players have come.
class Activities : public Feature {
 public:
  explicit Activities(GameServer& server) : Feature(server) {
    commands<Activities>({{kList, &Activities::list}, {21052, &Activities::take}});
  }

  void enter(Player& player) override { player.push(kList, list(player, {})); }
  void onAdvance(Player& player) override { player.push(kUpdate, list(player, {})); }

 private:
  enum State { UnderWay = 2, Reached = 3, Taken = 4 };  // as clients know them

  static std::int64_t stageOf(const Player& player) {
    return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
  }

  static State getState(Player& player, std::int64_t content) {
    if (player.of<Claims>().taken.contains(content)) return Taken;
    const auto& goal = ActivityContentConfig.value(content);
    return !goal.empty() && stageOf(player) >= goal.front() ? Reached : UnderWay;
  }

  Value list(Player& player, const Value&) {
    Value::List contents;
    for (const std::int64_t content : ActivityConfig.content(kStageAwards)) {
      contents.push_back(Value::record({{"id", kStageAwards},
                                        {"content_id", content},
                                        {"state", static_cast<int>(getState(player, content))},
                                        {"progress", stageOf(player)}}));
    }
    return Value::record({{"info", contents}});
  }

  Value take(Player& player, const Value& request) {
    const std::int64_t content = request["id"].toInt();
    const auto* row = ActivityContentConfig.find(content);
    if (!row || row->activity_id != kStageAwards || getState(player, content) != Reached)
      return code(kFailed);
    player.of<Claims>().taken.insert(content);
    player.grant(ActivityContentConfig.award(content), E_SOURCE::ACTIVITY_AWARD);
    player.push(kUpdate, list(player, {}));
    return code(0);
  }
};

const FeatureEntry<Activities> featureEntry;

}  // namespace
}  // namespace server
