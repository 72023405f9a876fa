/*
 * Keeps which player's defence team stands in which ally's castle, and tells both players and
 * their league about it. One kept map from helper to owner holds everything; the opposite
 * direction is found by searching it. Each change is made in the map before anybody is told, since
 * the messages are put together from it. When a castle moves, hideLines() belongs before the move
 * and endDistant() after it, because lines are drawn from where the castles stand at that moment.
 */
#include "server/world/Helpers.h"

#include <algorithm>

#include "config/SystemParamConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/HelpReach.h"
#include "server/GameServer.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Results.h"
#include "server/World.h"
#include "server/world/Units.h"

using engine::Value;

namespace server {
namespace {

Value lineBetween(Player& helper, Player& owner) {
  return Value::record({{"start_pos", Castles::posOf(helper)}, {"end_pos", Castles::posOf(owner)}});
}

}  // namespace

// The helper is the key, so he can help one castle at a time, while a castle can have several
// helpers.
std::map<int, int>& Helpers::helped() const { return world_.server.of<HelpBook>().helped; }

Player* Helpers::helpedBy(Player& helper) const {
  const auto found = helped().find(helper.id);
  return found == helped().end() ? nullptr : world_.server.findPlayer(found->second);
}

std::vector<Player*> Helpers::helpersOf(const Player& owner) const {
  std::vector<Player*> helpers;
  for (const auto& [helper, castle] : helped()) {
    if (castle == owner.id) helpers.push_back(world_.server.findPlayer(helper));
  }
  return helpers;
}

// The pairs are a copy, which lets endDistant() erase from the map while it goes through them.
std::vector<std::pair<Player*, Player*>> Helpers::pairsWith(Player& player) const {
  std::vector<std::pair<Player*, Player*>> pairs;
  if (Player* owner = helpedBy(player)) pairs.emplace_back(&player, owner);
  for (Player* helper : helpersOf(player)) pairs.emplace_back(helper, &player);
  return pairs;
}

bool Helpers::isNear(Player& helper, Player& owner) const {
  return isInHelpReach(Castles::posOf(helper), Castles::posOf(owner));
}

int Helpers::help(Player& helper, int pos) {
  Player* owner = world_.castles.ownerOf(pos);
  // League 0 means none, so two players without a league aren't allies.
  const bool isAlly = owner && owner != &helper && helper.league != 0 && helper.league == owner->league;
  if (!isAlly || helpedBy(helper) || !isNear(helper, *owner)) return kFailed;
  // Parameter 186 is the most helpers a castle takes; with that many there, the next is refused.
  if (std::ssize(helpersOf(*owner)) >= SystemParamConfig.value(186).toInt()) return kFailed;
  if (troopOf(helper, kDefenceTeam).companions.empty()) return kNoLineup;
  helped()[helper.id] = owner->id;
  tell(helper, *owner);
  tellLine(helper, *owner, "add_info");
  world_.marches.tellAttacked(pos);  // somebody may be on his way there
  return 0;
}

int Helpers::end(Player& helper) {
  Player* owner = helpedBy(helper);
  // The owner is looked up before the erasure, after which the map no longer knows him.
  if (!owner) return kFailed;
  helped().erase(helper.id);
  tell(helper, *owner);
  tellLine(helper, *owner, "del_info");
  return 0;
}

void Helpers::hideLines(Player& player) {
  // Only the lines go. The help itself stays in the map, for endDistant() to decide on.
  for (const auto& [helper, owner] : pairsWith(player)) tellLine(*helper, *owner, "del_info");
}

void Helpers::endDistant(Player& player) {
  for (const auto& [helper, owner] : pairsWith(player)) {
    const bool goesOn = isNear(*helper, *owner);
    if (!goesOn) helped().erase(helper->id);
    tell(*helper, *owner);
    // No line is taken back for help that ends here, as hideLines() has done that already.
    if (goesOn) tellLine(*helper, *owner, "add_info");
  }
}

void Helpers::endAll(Player& player) {
  end(player);
  // Must run while the player is still in the league, since tellLine() goes by the owner's league
  // at that moment. helpersOf() gives a copy, so end() may erase during the loop.
  for (Player* helper : helpersOf(player)) end(*helper);
}

void Helpers::tell(Player& helper, Player& owner) const {
  for (Player* player : {&helper, &owner}) player->push(Cmd::team_help, describe(*player));
}

void Helpers::tellLine(Player& helper, Player& owner, const char* change) const {
  const Value line = Value::record({{change, Value::list({lineBetween(helper, owner)})}});
  for (const auto& [account, player] : world_.server.players()) {
    if (player->league == owner.league) player->push(Cmd::help_line_changes, line);
  }
}

Value Helpers::describe(Player& player) const {
  Value::List helpers;
  for (Player* helper : helpersOf(player)) {
    helpers.push_back(Value::record({{"unit_info", describeCastleUnit(world_, *helper)},
                                     {"queue", world_.marches.describeTeam(*helper, kDefenceTeam)}}));
  }
  Value all = Value::record({{"helpers", helpers}});
  // The field is absent when he helps nobody.
  if (Player* owner = helpedBy(player)) all.set("help_info", describeCastleUnit(world_, *owner));
  return all;
}

Value Helpers::listLines(const Player& player) const {
  Value::List lines;
  for (const auto& [id, helped] : helped()) {
    Player& helper = *world_.server.findPlayer(id);
    Player& owner = *world_.server.findPlayer(helped);
    if (player.league != 0 && owner.league == player.league) lines.push_back(lineBetween(helper, owner));
  }
  return Value::record({{"info", lines}});
}

}  // namespace server
