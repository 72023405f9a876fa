/*
 * Moves the neighbours' teams about the map. A timed loop sends one out to a monster or mine that
 * somebody is looking at, while grudges and raids send one against a player's castle; all of these
 * go through send(), which readies the team and hands it to the marches. begin() starts the loop
 * and step() plans its own next turn until no block is watched, with isGoing_ keeping a second
 * loop from running beside it. start() plans the way home of neighbours who are already gathering,
 * and the visits of the stored grudges.
 */
#include "server/world/Roaming.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "rules/Soldiers.h"
#include "server/Companions.h"
#include "server/Errands.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/World.h"

namespace server {
namespace {

constexpr int kTeam = 1;

// The larger of the two differences counts, so a diagonal step is as long as a straight one: from
// (3, 4) to (8, 6) it is 5.
int distanceBetween(int from, int to) {
  const SlgGrid a = convertKeyToGrid(from);
  const SlgGrid b = convertKeyToGrid(to);
  return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
}

/// His strongest have been at home for long enough.
void prepare(Player& neighbour, int team, double now) {
  const StoredLineup strongest = findLineup(neighbour);
  troopOf(neighbour, team).companions = strongest.companions;
  troopOf(neighbour, team).talismans = strongest.talismans;
  constexpr int kRested = 100;
  // This goes over all companions he owns, not just the team's, so losses from earlier fights
  // don't weaken the next one.
  for (auto& [tid, companion] : neighbour.of<Companions>().owned) {
    companion.spirit = kRested;
    companion.spirit_last_recover = now;
    companion.soldier_num = calcSoldierMax(tid, companion.level, companion.breach);
  }
}

}  // namespace

void Roaming::start() {
  // callHome() only plans for later, so the gatherers don't change under this loop.
  for (const auto& [pos, who] : world_.marches.gatherers()) {
    if (world_.server.isNeighbour(*who.player)) callHome(*who.player, pos);
  }
  planErrands<Grudges>(world_.server, {this, [this](const Grudge& grudge) { visit(grudge); }});
}

void Roaming::begin() {
  if (isGoing_) return;
  isGoing_ = true;
  step();
}

void Roaming::step() {
  sendSomebody();
  // The check waits for the next turn: when the last viewer leaves, the loop ends there, and
  // begin() can start it again.
  const auto next = [this] {
    isGoing_ = !world_.watch.watched().empty();
    if (isGoing_) step();
  };
  world_.agenda.after(engine::randomSource().real(5, 12), {this, next});
}

/// Somebody whose castle isn't far from what is seen, to something that is seen.
void Roaming::sendSomebody() {
  constexpr int kFarthest = 20;
  std::vector<int> targets;
  for (const int block : world_.watch.watched()) {
    const Plot& plot = world_.ground.plotOf(block);
    for (const auto& [pos, monster] : plot.monsters) {
      if (monster.end == 0) targets.push_back(pos);
    }
    for (const auto& [pos, mine] : plot.mines) {
      if (mine.end == 0 && !world_.marches.findGatherer(pos)) targets.push_back(pos);
    }
  }
  if (targets.empty()) return;
  // The empty case has returned above, as the upper bound would be -1 here.
  const auto chosen = static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(targets) - 1));
  const int target = targets[chosen];
  // A copy, because it is thinned out below and the server's own list must stay whole.
  std::vector<Player*> near = world_.server.neighbours;
  std::erase_if(near, [&](Player* neighbour) {
    return distanceBetween(Castles::posOf(*neighbour), target) > kFarthest ||
           !world_.marches.isAtHome(*neighbour, kTeam);
  });
  if (near.empty()) return;
  const auto who = static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(near) - 1));
  // The call home is planned after a hunt too, where it does nothing, since nobody is found
  // gathering on the tile.
  if (send(*near[who], target)) callHome(*near[who], target);
}

/// Whoever gathers doesn't stay for long, so that there is always somebody on the way.
void Roaming::callHome(Player& neighbour, int pos) {
  // The gatherer is looked up when the time has come, as the mine may be empty or another's by
  // then. The neighbour is held by reference and must live until that moment.
  const auto goHome = [this, pos, &neighbour] {
    const auto gatherer = world_.marches.findGatherer(pos);
    if (gatherer && gatherer->player == &neighbour) world_.marches.leave(*gatherer);
  };
  world_.agenda.at(world_.agenda.now() + engine::randomSource().real(90, 240), {this, goHome});
}

/// He knows all monsters.
bool Roaming::send(Player& neighbour, int pos) {
  constexpr int kHighest = 100;
  neighbour.of<Hunts>().level = kHighest;
  prepare(neighbour, kTeam, world_.agenda.now());
  return world_.marches.setOut(neighbour, kTeam, pos) == 0;
}

// The defence is drawn from the same line-up as kTeam. When that team is out, its companions can't
// also stand at home, so the defence team is emptied of them after it was filled.
void Roaming::defend(Player& owner) {
  if (!world_.server.isNeighbour(owner)) return;
  prepare(owner, kDefenceTeam, world_.agenda.now());
  if (!world_.marches.isAtHome(owner, kTeam)) troopOf(owner, kDefenceTeam).companions.clear();
}

void Roaming::avenge(Player& victim, Player& attacker) {
  if (!world_.server.isNeighbour(victim)) return;
  const double later = engine::randomSource().real(120, 300);
  // Only ids are kept. visit() looks both players up when the time comes, drops the visit if
  // either is gone, and goes to where the attacker's castle stands then.
  addErrand<Grudges>(world_.server, {victim.id, attacker.id, world_.agenda.now() + later},
                     {this, [this](const Grudge& grudge) { visit(grudge); }});
}

void Roaming::visit(const Grudge& grudge) {
  Player* neighbour = world_.server.findPlayer(grudge.neighbour);
  Player* attacker = world_.server.findPlayer(grudge.attacker);
  if (neighbour && attacker) send(*neighbour, Castles::posOf(*attacker));
}

bool Roaming::raid(Player& player) {
  const int castle = Castles::posOf(player);
  std::vector<Player*> all = world_.server.neighbours;
  std::ranges::sort(
      all, {}, [castle](Player* neighbour) { return distanceBetween(Castles::posOf(*neighbour), castle); });
  // Goes from the nearest outwards and stops at the first whose send() succeeds, so one neighbour
  // at most sets out. isAtHome() is asked first, so that a team on its way isn't made up anew. A
  // castle position of 0 means there is nothing to attack.
  return castle != 0 && std::ranges::any_of(all, [&](Player* neighbour) {
           return world_.marches.isAtHome(*neighbour, kTeam) && send(*neighbour, castle);
         });
}

}  // namespace server
