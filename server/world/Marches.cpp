/*
 * Moves players' teams over the map: out to a target, perhaps a stay at a mine or in a cave, and
 * home with what they carry. A march lies in the shared book while under way, and the player's
 * expedition for that team holds its state, stay and load throughout. follow() shows a changed
 * march to watchers and plans its arrival; arrive() then hands it to the encounters or brings it
 * home. Plans aren't cancelled: each checks on its turn whether the march or stay it was made for
 * is still the same. start() rebuilds plans and the list of gatherers from kept data.
 */
#include "server/world/Marches.h"

#include <algorithm>
#include <cmath>

#include "config/SlgSoldierConfig.h"
#include "config/SystemParamConfig.h"
#include "config/WorldMap.h"
#include "config/WorldMineConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/Drops.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Results.h"
#include "server/Rows.h"
#include "server/Talismans.h"
#include "server/Troops.h"
#include "server/World.h"
#include "server/world/Army.h"
#include "server/world/Units.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/HallBuildingType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kTired = 31101006;

constexpr double kMinute = 60;

// By team number. expeditionOf() makes an entry with its defaults when a team is asked for the
// first time.
struct Expeditions {
  std::map<int, Expedition> teams;
};
KEPT(Expeditions, teams)
Expedition& expeditionOf(Player& player, int team) { return player.of<Expeditions>().teams[team]; }

double marchFactorOf(Player& player) {
  // Allowances count in ten-thousandths. An expedition speed of 2500 gives 10000 / 12500, so the
  // way takes 0.8 of the time.
  return 10000 / (10000 + describeAllowances(player)["expedition_speed"].toReal());
}

Triple gold(double amount) { return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, amount}; }

/// What a team can carry of a resource; silver is resource 0.
double capacityOf(Player& player, int team, int resource) {
  const Value allowances = describeAllowances(player);
  const double load = static_cast<double>(SlgSoldierConfig.loads(allowances["soldier_lv"].toInt()));
  double weight = 1;
  for (const Value& unit : SystemParamConfig.value(112).items()) {
    // A resource that isn't listed weighs 1.
    if (unit[0].toInt() == resource) weight = unit[1].toReal(1);
  }
  const double factor = 1 + allowances["loading"].toReal() / 10000;
  // With 100 soldiers, a load of 20 each, weight 4 and a loading allowance of 5000, this is 100 *
  // 20 / 4 * 1.5 = 750.
  return std::floor(static_cast<double>(soldiersIn(player, team).num) * load / weight * factor);
}

/// By how much technologies speed the gathering of a resource up.
double collectFactorOf(Player& player, int resource) {
  const Value allowances = describeAllowances(player);
  for (const Value& speed : allowances["collect_speed"].items()) {
    // An allowance of 2000 makes the factor 1.2; a resource without one is gathered at plain
    // speed.
    if (speed["id"].toInt() == resource) return 1 + speed["value"].toReal() / 10000;
  }
  return 1;
}

/// What companions pick up on the way, once they have spent so much spirit on a day.
std::vector<Triple> findsBetween(int before, int now) {
  constexpr int kDrop = 601;
  std::vector<Triple> finds;
  for (const Value& step : SystemParamConfig.value(128).items()) {
    // A step counts when this very march crosses it. With a step at 50, going from 40 to 60 earns
    // its drops, and going on from 50 to 70 doesn't, so each step pays once a day.
    const bool isReached = before < step[0].toInt() && step[0].toInt() <= now;
    for (std::int64_t i = 0; isReached && i < step[1].toInt(); ++i) finds.push_back(drawDrop(kDrop));
  }
  return finds;
}

/// What the longest time that the gatherer has reached is worth.
std::vector<Triple> awardFor(const WorldMineConfigRow& mine, double seconds) {
  std::vector<Triple> award;
  for (const Value& step : mine.time_awards.items()) {
    // Each step that has been reached replaces the one before, so they have to be listed from
    // short to long. With steps at 10 and 30 minutes, 1500 seconds are worth the first one only.
    if (step[0].toReal() * kMinute <= seconds) award = triplesOf(step[1]);
  }
  return award;
}

/// His teams as his client has been told of them.
struct KnownTeams {
  std::map<int, Value> all;
};
KEPT(KnownTeams, all)

/// Resources beyond what the warehouse holds are lost.
void fitIntoWarehouse(Player& player, std::vector<Triple>& load) {
  for (Triple& each : load) {
    if (each.type != E_ROLE_ATTR_TYPE::RESOURCE) continue;
    const std::int64_t room =
        buildingLimitOf(player, E_BUILDING_TYPE::CANGKU, E_BUILDING_LIMIT_TYPE::CAPACITY, each.id) -
        player.has(each.type, each.id);
    // When the player already has more than fits, the room is negative and counts as 0. With room
    // for 300, a load of 500 becomes 300.
    each.amount = std::clamp(each.amount, 0.0, static_cast<double>(std::max<std::int64_t>(room, 0)));
  }
  // Entries that came to nothing are dropped, so an empty load means that there is nothing to
  // grant.
  std::erase_if(load, [](const Triple& each) { return each.amount <= 0; });
}

Value listMembers(Player& player, const StoredLineup& lineup) {
  Value::List members;
  for (const int companion : lineup.companions) {
    const AttendantData* member = findCompanion(player, companion);
    // A lineup may still name a companion that the player no longer has; he is left out.
    if (!member) continue;
    members.push_back(
        Value::record({{"att_id", companion}, {"breach", member->breach}, {"lv", member->level}}));
  }
  return members;
}
Value listTalismans(Player& player, const StoredLineup& lineup) {
  Value::List talismans;
  const auto& owned = player.of<Talismans>().owned;
  for (const std::int64_t id : lineup.talismans) {
    const auto found = owned.find(id);
    if (found == owned.end()) continue;
    talismans.push_back(Value::record({{"id", id},
                                       {"tid", found->second.tid},
                                       {"level", found->second.level},
                                       {"star", found->second.star}}));
  }
  return talismans;
}

/// The tile that a march has reached.
int placeOf(const March& march, double now) {
  const SlgGrid start = convertKeyToGrid(march.from);
  const SlgGrid end = convertKeyToGrid(march.to);
  const double share = calcMarchShare(march.start, march.end, now);
  // Each coordinate moves on in a straight line and is rounded to the nearest tile. From 10 to 20
  // with a share of 0.26 it is 10 + 3 = 13.
  const auto between = [share](int a, int b) { return a + static_cast<int>(std::lround((b - a) * share)); };
  return convetGridToKey(between(start.x, end.x), between(start.y, end.y));
}

}  // namespace

MarchBook& Marches::book() const { return world_.server.of<MarchBook>(); }

// Relies on the player being there; start() drops the marches of those who aren't.
Player& Marches::ownerOf(const March& march) const { return *world_.server.findPlayer(march.player); }

Value Marches::describe(const March& march) const {
  Player& player = ownerOf(march);
  // Only caves are larger than a tile, and only on the way out they are where it ends.
  const auto codeOf = [](int pos) {
    // The last digit tells the size of what stands there, and is 1 for tiles without a special
    // size. Position 1234 with size 3 becomes 12343. A size above 9 would spill into the position.
    return pos * 10 + static_cast<int>(std::max<std::int64_t>(SlgSpecialGridSize[pos], 1));
  };
  return Value::record({{"id", march.id},
                        {"player_id", player.id},
                        {"start_pos", codeOf(march.from)},
                        {"end_pos", codeOf(march.to)},
                        {"start_time", march.start},
                        {"end_time", march.end},
                        {"soldier_lv", describeAllowances(player)["soldier_lv"]},
                        {"soldier_num", soldiersIn(player, march.team).num},
                        {"state", march.state}});
}

void Marches::start() {
  // This has to come first, since planning and describing a march need its owner.
  std::erase_if(book().all,
                [this](const auto& entry) { return !world_.server.findPlayer(entry.second.player); });
  for (const auto& [id, march] : book().all) plan(march);
  for (const auto& [account, player] : world_.server.players()) {
    for (auto& [team, expedition] : player->of<Expeditions>().teams) {
      const bool isGathering = expedition.state == SLG_TEAM_STATE::Gatter;
      // The expedition names a march that isn't in the book, so nothing would ever bring this team
      // home.
      const bool hasLostWay = expedition.march != 0 && !book().all.contains(expedition.march);
      // The mine may have left the tables, or the ways couldn't be read.
      if (hasLostWay || (isGathering && !WorldMineConfig.find(expedition.gathering.mine))) {
        // The team is back at once, with its load but without what it was gathering.
        unload(*player, expedition);
      } else if (isGathering) {
        // The list of gatherers isn't kept with the expeditions, so it is filled again from them.
        // Teams that hold caves need no entry, as garrisonOf() searches the expeditions.
        gatherers_[expedition.stay] = {player.get(), team};
        planEnd({player.get(), team});
      }
    }
  }
}

// --- what players ask for ---

int Marches::setOut(Player& player, int team, int pos) {
  Expedition& expedition = expeditionOf(player, team);
  // The defence team stays out of this, as do teams that are already away.
  const bool canMarch = team >= 1 && team < kDefenceTeam && expedition.state == SLG_TEAM_STATE::Idle;
  if (!canMarch || world_.castles.stateOf(player) != SLG_MY_CASTLE_STATE::Nomarl) return kFailed;
  if (troopOf(player, team).companions.empty()) return kNoLineup;
  const double now = world_.agenda.now();
  if (const int reason = world_.encounters.checkTarget(player, pos)) return reason;
  // Comes after the other checks, so that a refusal for one of their reasons costs the companions
  // no spirit.
  const int spirit = tire(player, team, now);
  if (spirit == 0) return kTired;
  // A reference to today's count, which the line after the finds raises. The finds need the count
  // from before.
  int& spent = player.of<Hunts>().spirit.on(world_.server.today());
  const std::vector<Triple> finds = findsBetween(spent, spent + spirit);
  spent += spirit;
  // Only going to a castle or a cave costs the player his shield; mines and monsters don't.
  if (world_.castles.ownerOf(pos) || world_.ground.findCave(pos)) world_.castles.dropShield(player);

  const int home = Castles::posOf(player);
  const March march{.id = ++book().lastId,
                    .player = player.id,
                    .team = team,
                    .from = home,
                    .to = pos,
                    .start = now,
                    .end = now + calcMarchTime(home, pos, marchFactorOf(player))};
  // Replaces the whole expedition, so nothing is left from an earlier one. The target is described
  // as it is now, and the finds are the first of the load.
  expedition = {
      .state = SLG_TEAM_STATE::Atk, .march = march.id, .target = describeUnit(world_, pos), .load = finds};
  // Must be in the book before the messages below, because describeTeam() and listAttacks() both
  // look marches up there.
  book().all[march.id] = march;
  follow(march);
  tell(player, team);
  tellAttacked(pos);
  return 0;
}

int Marches::hurry(Player& player, int team) {
  constexpr double kDash = 1;
  constexpr double kBeforeCave = 30;  // nobody can hurry there: others must see him come
  const Expedition& expedition = expeditionOf(player, team);
  const auto found = book().all.find(expedition.march);
  if (found == book().all.end()) return kFailed;
  March& march = found->second;
  const bool isToCave = expedition.target["opp_type"].toInt() == SLG_UNIT_TYPE::Cave;  // or back from there
  // How many seconds remain after hurrying: 30 on ways to or from a cave, otherwise 1.
  const double rest = isToCave ? kBeforeCave : kDash;
  const double now = world_.agenda.now();
  const double saved = march.end - now - (isToCave ? kBeforeCave : 0);
  if (march.end - now <= rest) return kFailed;  // it's there in a moment
  // Each minute begun is paid in full. With 150 seconds left, a march to a cave saves 120 and
  // costs 2 times the price; any other costs 3 times.
  const double price = SystemParamConfig.value(110).toReal() * std::ceil(saved / kMinute);
  if (const int missing = player.spend({gold(price)})) return missing;
  // It goes on from where it is.
  const double share = std::min(calcMarchShare(march.start, march.end, now), 0.99);
  // The start is moved so that the march keeps its place on the way. With a share of 0.75 and 30
  // seconds to go, it becomes 90 seconds ago: 90 of 120 is again 0.75.
  march.start = now - rest * share / (1 - share);
  march.end = now + rest;
  // Plans the new arrival. The old plan still comes up, finds another end and does nothing.
  follow(march);
  tell(player, team);
  tellAttacked(march.to);
  return 0;
}

int Marches::recall(Player& player, int team) {
  Expedition& expedition = expeditionOf(player, team);
  if (expedition.stay != 0) {
    // Calling a team back from a stay is free; only turning round on the way out costs gold.
    leave({&player, team});
    return 0;
  }
  const auto found = book().all.find(expedition.march);
  if (found == book().all.end() || expedition.state != SLG_TEAM_STATE::Atk) return kFailed;
  if (const int missing = player.spend({gold(SystemParamConfig.value(111).toReal())})) return missing;
  March& march = found->second;
  const double now = world_.agenda.now();
  const double elapsed = now - march.start;
  // Noted before the march is overwritten, so that those at the old target can be told that nobody
  // is coming any more.
  const int target = march.to;
  // The right side is worked out in full before it is assigned, so placeOf() still sees the old
  // way and times.
  march = {.id = march.id,
           .player = player.id,
           .team = team,
           .from = placeOf(march, now),
           .to = Castles::posOf(player),
           .start = now,
           .end = now + std::max(elapsed, 1.0),
           .state = SLG_WORLD_LINE_STATE::DirBack};
  expedition.state = SLG_TEAM_STATE::Back;
  follow(march);
  tell(player, team);
  tellAttacked(target);
  return 0;
}

// --- ways ---

void Marches::follow(const March& march) {
  world_.watch.tellLine(march);
  plan(march);
}

void Marches::plan(const March& march) {
  // Takes along the number and the end rather than the march itself, which may be gone from the
  // book by then.
  world_.agenda.at(march.end, {this, [this, id = march.id, end = march.end] { arrive(id, end); }});
}

/// Unless it has been recalled or hurried meanwhile.
void Marches::arrive(std::int64_t id, double end) {
  const auto found = book().all.find(id);
  if (found == book().all.end() || found->second.end != end) return;
  // Copied now, because the encounter may turn the march round or take it out of the book.
  const int target = found->second.to;
  if (found->second.state != SLG_WORLD_LINE_STATE::Atk) return comeHome(found->second);
  world_.encounters.meet(found->second);
  // Comes after the encounter, when the march no longer counts as on its way there, so the list of
  // attacks that is sent is up to date.
  tellAttacked(target);
}

void Marches::turnBack(March& march, int lineState) {
  Player& player = ownerOf(march);
  const double now = world_.agenda.now();
  // The march's target must be the place where it stands, as the way home begins there. Callers
  // that turn a march elsewhere set it first.
  march.from = march.to;
  // The castle's place is looked up on turning, so a castle that moved while the team was out is
  // still found.
  march.to = Castles::posOf(player);
  march.start = now;
  march.end = now + calcMarchTime(march.from, march.to, marchFactorOf(player));
  march.state = lineState;
  expeditionOf(player, march.team).state = SLG_TEAM_STATE::Back;
  follow(march);
  tell(player, march.team);
}

void Marches::comeHome(const March& march) {
  Player& player = ownerOf(march);
  // The march given lies in the book, so what is needed from it is read before the erasure, and it
  // must not be touched afterwards.
  const int team = march.team;
  world_.watch.endLine(march, false);
  book().all.erase(march.id);
  unload(player, expeditionOf(player, team));
  tell(player, team);
}

void Marches::load(Player& player, int team, const std::vector<Triple>& gains) {
  addTriples(expeditionOf(player, team).load, gains);
}

void Marches::unload(Player& player, Expedition& expedition) const {
  // The load is taken out first, because the reset in the next line would wipe it. The team is
  // free again before anything is granted.
  std::vector<Triple> load = std::move(expedition.load);
  expedition = {};
  fitIntoWarehouse(player, load);
  if (!load.empty()) player.grant(load, E_SOURCE::MONSTER_PASS);
}

void Marches::redirect(Player& player) {
  const double now = world_.agenda.now();
  for (auto& [id, march] : book().all) {
    if (march.player != player.id || march.state == SLG_WORLD_LINE_STATE::Atk) continue;
    // Called for a castle that has moved: the march stops at the tile it has reached and sets out
    // from there. Those on their way to a target are skipped, since turnBack() finds the new place
    // later anyway. Only values change in the book, so the loop may go on.
    march.to = placeOf(march, now);
    turnBack(march, march.state);
  }
}

// --- stays ---

void Marches::gather(March& march, int mine) {
  const auto& row = rowOf(WorldMineConfig, mine);
  const Triple product = tripleOf(row.base_speed);
  // Products other than resources are reckoned like resource 0.
  const int resource = product.type == E_ROLE_ATTR_TYPE::RESOURCE ? product.id : 0;
  // The team and the place are copied, since the march is erased further down.
  const TeamOf who{&ownerOf(march), march.team};
  const int pos = march.to;
  const double now = world_.agenda.now();
  Gathering gathering{.start_time = now, .end_time = now, .mine = mine};
  if (row.mine_type == SLG_MINE_TYPE::Precious) {
    // Such a mine is worth what its last step gives, so the stay lasts as long as that step;
    // without steps it ends at once. Neither the team's capacity nor the mine's stock limits it.
    const double longest = row.time_awards.items().empty() ? 0 : row.time_awards.items().back()[0].toReal();
    gathering.end_time = now + longest * kMinute;
    gathering.speed = calcPreciousSpeed(mine, longest * kMinute);
  } else {
    gathering.speed = product.amount * collectFactorOf(*who.player, resource);
    // A mine has to stand here, or there would be no stock to read. The team stops at whichever is
    // smaller, its capacity or the stock.
    const double amount = std::min(capacityOf(*who.player, who.team, resource),
                                   static_cast<double>(world_.ground.findMine(pos)->left));
    // Speed counts per hour. An amount of 500 at 1000 an hour takes 1800 seconds.
    gathering.end_time = now + std::ceil(amount / gathering.speed * 3600);
  }

  world_.server.tellDeed(*who.player, Deed::gatherOnMap);
  book().all.erase(march.id);
  Expedition& expedition = expeditionOf(*who.player, who.team);
  expedition.state = SLG_TEAM_STATE::Gatter;
  expedition.march = 0;
  expedition.stay = pos;
  // The mine's stock isn't touched yet. packUp() takes off what was gathered, and until then
  // leftIn() works out what remains.
  expedition.gathering = gathering;
  gatherers_[pos] = who;
  // Comes after the expedition has been filled in, since describeGatherer() reads it from there.
  world_.watch.tell(pos, Cmd::world_collects,
                    Value::record({{"collect_info", Value::list({describeGatherer(who)})}}));
  tell(*who.player, who.team);
  planEnd(who);
}

/// Unless it has left before.
void Marches::planEnd(const TeamOf& gatherer) {
  const Expedition& now = expeditionOf(*gatherer.player, gatherer.team);
  const auto finish = [this, gatherer, pos = now.stay, end = now.gathering.end_time] {
    const Expedition& then = expeditionOf(*gatherer.player, gatherer.team);
    // The team may have left meanwhile and be gathering elsewhere, or here again with another end.
    // Its expedition is therefore read anew when the time comes.
    if (then.stay == pos && then.gathering.end_time == end) leave(gatherer);
  };
  world_.agenda.at(now.gathering.end_time, {this, finish});
}

void Marches::hold(March& march) {
  Player& player = ownerOf(march);
  const int team = march.team;
  Expedition& expedition = expeditionOf(player, team);
  // The team isn't entered among the gatherers and no end is planned, so it stays until leave() is
  // called for it.
  expedition.state = SLG_TEAM_STATE::FLDef;
  expedition.march = 0;
  expedition.stay = march.to;
  world_.watch.endLine(march, false);
  book().all.erase(march.id);
  tell(player, team);
}

void Marches::packUp(const TeamOf& who) {
  Expedition& expedition = expeditionOf(*who.player, who.team);
  const int pos = std::exchange(expedition.stay, 0);
  // A team from a cave isn't among the gatherers. Its stay is cleared by then, and it has gathered
  // nothing to pack.
  if (gatherers_.erase(pos) == 0) return;
  world_.watch.tell(pos, Cmd::world_collects, Value::record({{"del_collect", Value::list({pos})}}));

  const double now = world_.agenda.now();
  const auto& row = rowOf(WorldMineConfig, expedition.gathering.mine);
  // Worked out from the time passed, so a team called back early takes only its part.
  const std::int64_t gathered = expedition.gathering.getAmount(now);
  Triple product = tripleOf(row.base_speed);
  product.amount = static_cast<double>(gathered);
  expedition.load.push_back(product);
  if (product.type == E_ROLE_ATTR_TYPE::RESOURCE) {
    world_.server.tellDeed(*who.player, gatheringOf(product.id), gathered);
  }
  // Awards for time come on top of the product, by how long the team has really stayed.
  addTriples(expedition.load, awardFor(row, now - expedition.gathering.start_time));

  Mine* mine = world_.ground.findMine(pos);
  // The mine may be gone already; the team keeps what it gathered all the same.
  if (!mine) return;
  mine->left -= gathered;
  // A mine with an end lasts until then, even when its stock is used up. This also removes one
  // whose end came during the gathering, which Ground::leave() had spared. A mine without an end
  // goes once it is empty.
  const bool isOver = mine->end > 0 ? mine->end <= now : mine->left <= 0;
  if (isOver) world_.ground.removeMine(pos);
}

void Marches::leave(const TeamOf& who) {
  Expedition& expedition = expeditionOf(*who.player, who.team);
  // Read before packUp(), which sets the stay back to 0.
  const int pos = expedition.stay;
  packUp(who);
  const std::int64_t id = ++book().lastId;
  March& march = book().all[id];
  // The former march was erased on arrival, so this is a new one with a new number. Only its
  // target is set, to the tile where the team stands; turnBack() makes that the start and fills in
  // the rest.
  march = {.id = id, .player = who.player->id, .team = who.team, .to = pos};
  expedition.march = march.id;
  turnBack(march, SLG_WORLD_LINE_STATE::FightBack);
}

void Marches::leaveCaves(Player& player) {
  for (const auto& [team, expedition] : player.of<Expeditions>().teams) {
    // leave() changes the expedition in place and adds no team, so the loop may go on.
    if (expedition.state == SLG_TEAM_STATE::FLDef) leave({&player, team});
  }
}

// --- how things stand ---

bool Marches::isAtHome(Player& player, int team) const {
  return expeditionOf(player, team).state == SLG_TEAM_STATE::Idle;
}

std::optional<TeamOf> Marches::findGatherer(int pos) const {
  const auto found = gatherers_.find(pos);
  return found == gatherers_.end() ? std::nullopt : std::optional(found->second);
}

std::int64_t Marches::leftIn(int pos) const {
  const Mine* mine = world_.ground.findMine(pos);
  const auto gatherer = findGatherer(pos);
  if (!mine) return 0;
  if (!gatherer) return mine->left;
  const Gathering& gathering = expeditionOf(*gatherer->player, gatherer->team).gathering;
  // The stock still stands as it was when the gathering began. With 1000 in the mine and 300
  // gathered so far this gives 700, and it doesn't go below 0.
  return std::max<std::int64_t>(mine->left - gathering.getAmount(world_.agenda.now()), 0);
}

std::vector<TeamOf> Marches::garrisonOf(int pos) const {
  std::vector<TeamOf> garrison;
  // Goes through the teams of all players, since nothing lists cave stays by their tile.
  for (const auto& [account, player] : world_.server.players()) {
    for (const auto& [team, expedition] : player->of<Expeditions>().teams) {
      if (expedition.state == SLG_TEAM_STATE::FLDef && expedition.stay == pos) {
        garrison.push_back({player.get(), team});
      }
    }
  }
  return garrison;
}

Value Marches::describeGatherer(const TeamOf& gatherer) const {
  const Expedition& expedition = expeditionOf(*gatherer.player, gatherer.team);
  return Value::record({{"pos", expedition.stay},
                        {"player_id", gatherer.player->id},
                        {"league_id", gatherer.player->league},
                        {"name", gatherer.player->name},
                        {"soldier_lv", describeAllowances(*gatherer.player)["soldier_lv"]},
                        {"start_time", expedition.gathering.start_time},
                        {"end_time", expedition.gathering.end_time}});
}

Value Marches::describeTeam(Player& player, int team) const {
  const Expedition& expedition = expeditionOf(player, team);
  const StoredLineup& lineup = troopOf(player, team);
  const TroopSoldiers soldiers = soldiersIn(player, team);
  const Value members = listMembers(player, lineup);
  // Being on defence isn't stored but follows from the lineup: a defence team with companions
  // reports it in place of its own state.
  const bool isDefence = team == kDefenceTeam && members.size() > 0;
  Value record = Value::record({{"id", team},
                                {"state", isDefence ? +SLG_TEAM_STATE::Def : expedition.state},
                                {"soldier_num", soldiers.num},
                                {"max_soldier", soldiers.max},
                                {"att_queue", members},
                                {"tal_info", listTalismans(player, lineup)}});
  if (members.size() > 0) record.set("power", armyOf(player, team).power);
  if (const auto march = book().all.find(expedition.march); march != book().all.end()) {
    record.set("line_state", Value::list({Value::record({{"start_time", march->second.start},
                                                         {"end_time", march->second.end},
                                                         {"opp_info", expedition.target}})}));
  }
  // Teams that hold a cave get this too, as they also have a stay, though they gather nothing.
  if (expedition.stay != 0) {
    const Gathering& gathering = expedition.gathering;
    record.set("collect_state", Value::list({Value::record({{"pos", expedition.stay},
                                                            {"start_time", gathering.start_time},
                                                            {"end_time", gathering.end_time},
                                                            {"speed", gathering.speed},
                                                            {"owns", gathering.owns},
                                                            {"opp_info", expedition.target}})}));
  }
  return record;
}

Value Marches::listTeams(Player& player) const {
  Value::List teams;
  for (int team = 1; team <= kDefenceTeam; ++team) teams.push_back(describeTeam(player, team));
  return teams;
}

void Marches::tell(Player& player, int team) const {
  // Remembers the description in the same step as it is sent, so refresh() doesn't send it again.
  const Value& record = player.of<KnownTeams>().all[team] = describeTeam(player, team);
  player.push(Cmd::teams, Value::record({{"queue", Value::list({record})}}));
}

void Marches::refresh(Player& player) const {
  for (int team = 1; team <= kDefenceTeam; ++team) {
    const auto [known, isNew] = player.of<KnownTeams>().all.try_emplace(team);
    // The first time there is nothing to compare with, so the present state is only noted and no
    // message goes out. Later calls tell each team whose description differs, for instance after
    // its soldiers have changed.
    if (isNew) known->second = describeTeam(player, team);
    if (known->second != describeTeam(player, team)) tell(player, team);
  }
}

// --- attacks ---

/// Which of the player's teams somebody meets there; 0 is his castle.
std::optional<int> Marches::attackedTeam(Player& player, int pos) const {
  if (Castles::posOf(player) == pos) return 0;
  // The owner of the tile has to be the one he helps; his defence is then met there under the
  // number for helpers.
  if (const Player* helped = world_.helpers.helpedBy(player);
      helped && world_.castles.ownerOf(pos) == helped) {
    return SlgHelpTeamId;
  }
  const auto gatherer = findGatherer(pos);
  return gatherer && gatherer->player == &player ? std::optional(gatherer->team) : std::nullopt;
}

Value Marches::listAttacks(Player& player) const {
  Value::List attacks;
  for (const auto& [id, march] : book().all) {
    if (march.state != SLG_WORLD_LINE_STATE::Atk || march.player == player.id) continue;
    const auto team = attackedTeam(player, march.to);
    Player& attacker = ownerOf(march);
    // Marches that don't meet one of his teams are left out, and so are those of his own league.
    // Without a league of his own, everybody counts.
    if (!team || (player.league != 0 && attacker.league == player.league)) continue;
    attacks.push_back(Value::record({{"id", *team},
                                     {"ack_start_time", march.start},
                                     {"ack_time", march.end},
                                     {"num", 1},
                                     {"unit_info", describeCastleUnit(world_, attacker)}}));
  }
  return Value::record({{"info", attacks}});
}

// Sends the whole list each time, so the same call serves when a march sets out, is hurried, turns
// round or arrives. It must follow the change in the book, as the list is read from there.
void Marches::tellAttacked(int pos) const {
  std::vector<Player*> concerned;
  if (Player* owner = world_.castles.ownerOf(pos)) {
    // Helpers hear of it too, since their defence stands in the castle.
    concerned = world_.helpers.helpersOf(*owner);
    concerned.push_back(owner);
  }
  if (const auto gatherer = findGatherer(pos)) concerned.push_back(gatherer->player);
  for (Player* player : concerned) {
    // Players who aren't connected are passed over before the list is put together.
    if (player->session) player->push(Cmd::attacks, listAttacks(*player));
  }
}

}  // namespace server
