#include <algorithm>
#include <iterator>
#include <string>

#include "config/StoryConfig.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kDue = 11052;

/// The tales that a player is told on his way: each once he has come far enough and knows the one before.
/// Also what his companion of the road calls him.
class Story : public Feature {
 public:
  explicit Story(GameServer& server) : Feature(server) {
    commands<Story>({
        {11050, &Story::finish},
        {11051, &Story::tellProgress},
        {11052, &Story::tellDue},
        {28000, &Story::tellNames},
        {28001, &Story::setName},
    });
  }

  /// Whoever began far on has heard what belongs to the stages behind him.
  void enter(Player& player) override {
    if (player.isNewcomer || player.of<Tales>().last != 0) return;
    while (const std::int64_t story = findDue(player)) player.of<Tales>().last = story;
  }
  void onAdvance(Player& player) override { pushDue(player); }

 private:
  struct Tales {
    std::int64_t last = 0;  // the last one that he has seen
    std::string called;     // what his companion calls him
    std::string name;       // and the other way round
    std::string marked;     // his note for the companion
  };

  /// 0 for none.
  static std::int64_t findDue(Player& player) {
    const auto stage = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
    for (const StoryConfigRow& row : StoryConfig.getRows()) {
      if (row.story_id > player.of<Tales>().last) return row.trigger_id <= stage ? row.story_id : 0;
    }
    return 0;
  }

  void pushDue(Player& player) {
    if (findDue(player) != 0) player.push(kDue, tellDue(player, {}));
  }

  /// What he has seen again changes nothing.
  Value finish(Player& player, const Value& request) {
    const std::int64_t story = request["id"].toInt();
    std::int64_t& last = player.of<Tales>().last;
    if (story > last && story != findDue(player)) return code(kFailed);
    last = std::max(last, story);
    pushDue(player);
    return code(0);
  }

  Value tellProgress(Player& player, const Value&) {
    return Value::record({{"id", player.of<Tales>().last}});
  }
  Value tellDue(Player& player, const Value&) { return Value::record({{"id", findDue(player)}}); }

  // --- names ---

  Value tellNames(Player& player, const Value&) {
    const Tales& tales = player.of<Tales>();
    return Value::record({{"marked", tales.marked}, {"called", tales.called}, {"name", tales.name}});
  }

  Value setName(Player& player, const Value& request) {
    Tales& tales = player.of<Tales>();
    std::string* const names[] = {&tales.name, &tales.called, &tales.marked};
    const auto kind = request["type"].toInt<std::size_t>(std::size(names));
    if (kind >= std::size(names) || request["name"].toText().empty()) return code(kFailed);
    *names[kind] = request["name"].toText();
    return code(0);
  }
};

const FeatureEntry<Story> featureEntry;

}  // namespace
}  // namespace server
