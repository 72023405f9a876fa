#include <algorithm>

#include "config/StoryConfig.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

/// Newcomers have seen the opening, all others what belongs to the stages behind them. No story is due.
class Story : public Feature {
 public:
  explicit Story(GameServer& server) : Feature(server) {
    commands<Story>({{11051, &Story::tellProgress}, {11052, &Story::tellNext}});
  }

 private:
  static constexpr int kOpening = 1001;

  Value tellProgress(Player& player, const Value&) {
    std::int64_t last = kOpening;
    const auto stage = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
    for (const auto& row : StoryConfig.getRows()) {
      if (!player.isNewcomer && row.trigger_id <= stage) last = std::max(last, row.story_id);
    }
    return Value::record({{"id", last}});
  }
  Value tellNext(Player&, const Value&) { return Value::record({{"id", 0}}); }
};

const FeatureEntry<Story> featureEntry;

}  // namespace
}  // namespace server
