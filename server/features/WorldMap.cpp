/*
 * Answers the commands by which players see and change their place on the world map: teams,
 * reports, help, castles and the blocks they look at. The constructor ties each command to a
 * handler, which reads numbers from the request, passes them on, mainly to the parts of the shared
 * `World`, and turns the outcome into a record or, through `code`, a bare result. Nothing is kept
 * here but the reference to that world. Besides commands, the hooks `begin`, `enter` and `onDone`
 * keep castles, watch and teams in step with what players do elsewhere.
 */
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/World.h"

using engine::Value;

namespace server {
namespace {

/// What players ask of the world map.
class WorldMap : public Feature {
 public:
  explicit WorldMap(GameServer& server) : Feature(server), world_(server.world) {
    // `Cmd::precious_mine` and `Cmd::timed_monster` share `tellEnd`, since it finds out by itself
    // which of the two is at a position.
    commands<WorldMap>({
        {Cmd::spent_spirit, &WorldMap::tellSpirit},
        {Cmd::my_map, &WorldMap::tellMine},
        {Cmd::march, &WorldMap::march},
        {Cmd::hurry_march, &WorldMap::hurry},
        {Cmd::recall_march, &WorldMap::recall},
        {Cmd::help_castle, &WorldMap::help},
        {Cmd::dismiss_helper, &WorldMap::dismissHelper},
        {Cmd::spy, &WorldMap::spy},
        {Cmd::killed_monsters, &WorldMap::tellKills},
        {Cmd::castle_list, &WorldMap::listLeague},
        {Cmd::set_defence, &WorldMap::setDefence},
        {Cmd::spy_report, &WorldMap::showSpying},
        {Cmd::war_report, &WorldMap::showFight},
        {Cmd::move_castle, &WorldMap::move},
        {Cmd::help_lines, &WorldMap::listHelpLines},
        {Cmd::attacks, &WorldMap::listAttacks},
        {Cmd::castle_state, &WorldMap::answerCastle},
        {Cmd::world_blocks, &WorldMap::look},
        {Cmd::precious_mine, &WorldMap::tellEnd},
        {Cmd::timed_monster, &WorldMap::tellEnd},
    });
  }

  /// Newcomers have theirs placed when they first go there.
  void begin(Player& player) override {
    // A newcomer gets no castle here; `answerCastle` settles him once he asks for `Place`.
    if (!player.isNewcomer) world_.castles.settle(player);
  }
  void enter(Player& player) override { world_.watch.forget(player); }
  /// Much of what players do shows on their castles and makes their teams stronger.
  void onDone(Player& player, int, const Value&, const Value&) override {
    // Runs whatever the command was and whatever it answered, as neither is looked at, so both
    // refreshes have to bear being repeated without a change.
    world_.castles.refresh(player);
    world_.marches.refresh(player);
  }

 private:
  Value tellMine(Player& player, const Value&) {
    // The helpers' description is the base of the answer; the code, his position and his teams go
    // into the same record.
    Value all = world_.helpers.describe(player);
    all.set("code", 0);
    all.set("pos", Castles::posOf(player));
    all.set("queue", world_.marches.listTeams(player));
    return all;
  }

  // --- teams ---

  Value march(Player& player, const Value& request) {
    // Both numbers go on as the client sent them: `setOut` has to judge them, and what it returns
    // becomes the code of the answer. `hurry` and `recall` work the same way.
    return code(world_.marches.setOut(player, request["team"].toInt<int>(), request["pos"].toInt<int>()));
  }
  Value hurry(Player& player, const Value& request) {
    return code(world_.marches.hurry(player, request["team"].toInt<int>()));
  }
  Value recall(Player& player, const Value& request) {
    return code(world_.marches.recall(player, request["team"].toInt<int>()));
  }
  Value tellKills(Player& player, const Value&) { return player.of<Hunts>().describe(); }
  Value listAttacks(Player& player, const Value&) { return world_.marches.listAttacks(player); }

  /// What his companions have spent today.
  Value tellSpirit(Player& player, const Value&) {
    return Value::record({{"code", 0}, {"num", player.of<Hunts>().spirit.on(server_.today())}});
  }
  /// When the mine or the monster there leaves.
  Value tellEnd(Player&, const Value& request) {
    const int pos = request["pos"].toInt<int>();
    const Mine* mine = world_.ground.findMine(pos);
    const Monster* monster = world_.ground.findMonster(pos);
    // Has to come before the record, which reads through `monster` when there is no mine. If both
    // were found, the mine's end would count.
    if (!mine && !monster) return code(kFailed);
    return Value::record({{"code", 0}, {"end_time", mine ? mine->end : monster->end}});
  }

  // --- reports ---

  Value spy(Player& player, const Value& request) {
    return code(world_.reports.spy(player, request["pos"].toInt<int>()));
  }
  /// Old ones are gone.
  static Value orRefusal(const Value& report) { return report.isNothing() ? code(kFailed) : report; }
  Value showSpying(Player&, const Value& request) {
    return orRefusal(world_.reports.findSpying(request["id"].toInt()));
  }
  Value showFight(Player& player, const Value& request) {
    return orRefusal(world_.reports.findFight(request["id"].toInt(), player));
  }

  // --- help ---

  Value help(Player& player, const Value& request) {
    const int pos = request["pos"].toInt<int>();
    // Position 0 ends the help that he gives; another one asks to help there.
    return code(pos == 0 ? world_.helpers.end(player) : world_.helpers.help(player, pos));
  }
  Value dismissHelper(Player& player, const Value& request) {
    Player* helper = server_.findPlayer(request["player_id"].toInt());
    // He can send away only somebody who helps him, so `helpedBy` must give this very player,
    // compared by address. An unknown id gives no helper, and `&&` then keeps the null pointer
    // from being used; both cases end in `kFailed`.
    const bool isHelping = helper && world_.helpers.helpedBy(*helper) == &player;
    return code(isHelping ? world_.helpers.end(*helper) : kFailed);
  }
  Value setDefence(Player& player, const Value& request) {
    if (request["is_set"].toInt() == 0) world_.helpers.end(player);
    return code(0);
  }
  Value listHelpLines(Player& player, const Value&) { return world_.helpers.listLines(player); }

  // --- castles ---

  Value move(Player& player, const Value& request) {
    return code(world_.castles.move(player, request["pos"].toInt<int>()));
  }
  Value answerCastle(Player& player, const Value& request) {
    // Clients send these as numbers: 0 asks, 1 rebuilds, 2 places. Another number does no work and
    // comes back in `op` as it was sent.
    enum Operation { Query, Rebuild, Place };
    const int operation = request["op"].toInt<int>();
    if (operation == Rebuild) world_.castles.rebuild(player);
    if (operation == Place) world_.castles.settle(player);
    // The state is read after the work, so that the answer shows what a rebuild or a placing has
    // led to.
    return Value::record({{"code", 0}, {"op", operation}, {"state", world_.castles.stateOf(player)}});
  }
  /// The player and his league, for the small map, or only where the league gathers.
  Value listLeague(Player& player, const Value& request) {
    const League* league = server_.leagues.leagueOf(player);
    // Stays null without a league, unless `gathers` is 1, or if `leaderOf` gives nobody. The loop
    // then takes the whole league.
    const Player* leader =
        league && request["gathers"].toInt() == 1 ? server_.leagues.leaderOf(*league) : nullptr;
    Value::List castles;
    // Players without a league share the number 0, so the check against 0 keeps them from counting
    // as each other's allies. Such a player finds only himself.
    for (const auto& [account, other] : server_.players()) {
      const bool isAlly =
          leader ? other.get() == leader
                 : other.get() == &player || (player.league != 0 && other->league == player.league);
      const int pos = Castles::posOf(*other);
      // Position 0 means that there is no castle to show: of three allies at 120, 0 and 450, two
      // are listed.
      if (isAlly && pos != 0) castles.push_back(Value::record({{"id", other->id}, {"pos", pos}}));
    }
    return Value::record({{"code", 0}, {"info", castles}});
  }

  Value look(Player& player, const Value& request) {
    // Comes before the look, so that the answer is made after whatever this changes on the map.
    world_.roaming.begin();
    return world_.watch.look(player, request["blocks"]);
  }

  // Belongs to the server, which has to outlive this feature.
  World& world_;
};

// The class is in an unnamed namespace, so other files can't name it; this entry is what ties it
// to the server's features.
const FeatureEntry<WorldMap> worldMapEntry;

}  // namespace
}  // namespace server
