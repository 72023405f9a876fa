/*
 * Shows players to one another in shared scenes. A player's Walk holds his scene and place, with
 * scene 0 for being in none; walk() changes it, and enter() and onLeave() clear it through
 * leave(). After a change tellScene() sends the full list of those present to everybody in that
 * scene.
 */
#include "server/Hall.h"

#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/CommType.h"

using engine::Value;

namespace server {
namespace {

/// The scenes that players share: whoever walks in one is seen by the others there.
class Hall : public Feature {
 public:
  explicit Hall(GameServer& server) : Feature(server) { commands<Hall>({{Cmd::move, &Hall::walk}}); }

  /// He stands in his own city again.
  void enter(Player& player) override {
    leave(player);
    player.push(Cmd::login_completed, {});
  }
  void onLeave(Player& player) override { leave(player); }

 private:
  Value walk(Player& player, const Value& request) {
    const Value& place = request["pos"];
    if (place.size() != 3) return code(kFailed);
    const std::int64_t scene = request["scene"].toInt();
    const bool hasLeft = place[2].toInt() == 0;
    // Within the same scene leave() is skipped, which keeps the rest of his Walk, such as
    // isPaired; a change of scene resets it and tells the old scene first.
    if (hasLeft || scene != player.of<Walk>().scene) leave(player);
    if (hasLeft) return code(0);
    player.of<Walk>().scene = scene;
    player.of<Walk>().place = place;
    tellScene(server_, scene);
    return code(0);
  }

  void leave(Player& player) {
    // The Walk is emptied before the scene is told, so that tellScene() no longer counts him in.
    const std::int64_t scene = std::exchange(player.of<Walk>(), {}).scene;
    if (scene != 0) tellScene(server_, scene);
  }
};

const FeatureEntry<Hall> hallEntry;

}  // namespace

// League 12 gets 120 plus the scene type, so that tellScene() can read the type back with % 10.
std::int64_t groundOf(int league) { return std::int64_t{league} * 10 + GAME_SCENE_TYPE::League; }

void seat(Player& player, const Value& place) {
  Walk& walk = player.of<Walk>();
  walk.place = place;
  player.push(Cmd::my_pos, Value::record({{"scene", walk.scene}, {"pos", place}}));
}

void tellScene(const GameServer& server, std::int64_t scene) {
  const bool isGround = scene % 10 == GAME_SCENE_TYPE::League;
  Value::List players;
  for (const auto& [account, player] : server.players()) {
    const Walk& walk = player->of<Walk>();
    // Who still stands on the ground of a league he isn't in is left out of the list.
    const bool isExpelled = isGround && scene != groundOf(player->league);
    if (walk.scene != scene || isExpelled) continue;
    Value entry = player->describe();
    entry.set("state", walk.isPaired ? 1 : 0);
    entry.set("pos", walk.place);
    players.push_back(std::move(entry));
  }
  const Value news = Value::record({{"scene", scene}, {"info", players}});
  for (const auto& [account, player] : server.players()) {
    if (player->of<Walk>().scene == scene) player->push(Cmd::scene_players, news);
  }
}

}  // namespace server
