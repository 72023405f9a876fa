#include <algorithm>
#include <iterator>
#include <string>

#include "config/StoryConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr std::int64_t kOpening = 1001;
struct Tales {
  std::int64_t last = 0;  // the last one that he has seen
  std::string called;     // what his companion calls him
  std::string name;       // and the other way round
  std::string marked;     // his note for the companion
};
KEPT(Tales, last, called, name, marked)

/// The tales that a player is told on his way: each once he has come far enough and knows the one before.
/// Also what his companion of the road calls him.
class Story : public Feature {
 public:
  explicit Story(GameServer& server) : Feature(server) {
    commands<Story>({
        {Cmd::update_plot, &Story::finish},
        {Cmd::get_plot, &Story::tellProgress},
        {Cmd::new_plot, &Story::tellDue},
        {Cmd::nicknames, &Story::tellNames},
        {Cmd::set_nickname, &Story::setName},
    });
  }

  /// Whoever began far on has heard what belongs to the stages behind him.
  void enter(Player& player) override {
    if (player.isNewcomer || player.of<Tales>().last != 0) return;
    while (const std::int64_t story = findDue(player)) player.of<Tales>().last = story;
  }
  void onAdvance(Player& player) override { pushDue(player); }
  void onDone(Player& player, int command, const Value&, const Value&) override {
    if (command == Cmd::create_role) server_.at(server_.now(), {this, [this, &player] { pushDue(player); }});
  }

 private:
  /// Whoever has a role has seen the opening, even if his client couldn't say so.
  static std::int64_t lastOf(Player& player) {
    return std::max(player.of<Tales>().last, player.gender == 0 ? 0 : kOpening);
  }

  /// 0 for none.
  static std::int64_t findDue(Player& player) {
    const auto stage = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
    for (const StoryConfigRow& row : StoryConfig.getRows()) {
      if (row.story_id > lastOf(player)) return row.trigger_id <= stage ? row.story_id : 0;
    }
    return 0;
  }

  void pushDue(Player& player) {
    if (findDue(player) != 0) player.push(Cmd::new_plot, tellDue(player, {}));
  }

  /// What he has seen again changes nothing.
  Value finish(Player& player, const Value& request) {
    const std::int64_t story = request["id"].toInt();
    if (story > lastOf(player) && story != findDue(player)) return code(kFailed);
    player.of<Tales>().last = std::max(lastOf(player), story);
    pushDue(player);
    return code(0);
  }

  Value tellProgress(Player& player, const Value&) { return Value::record({{"id", lastOf(player)}}); }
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

const FeatureEntry<Story> storyEntry;

}  // namespace
}  // namespace server
