/*
 * Keeps the players' castles on the map and tells clients what changes about them. A player's Site
 * holds his tile and what was told last, while owners_ finds the player by the tile; put() changes
 * both together. Settling, rebuilding, moving and gathering choose a tile and go through put(),
 * which ends in refresh(). That compares the castle's present description with the last one and
 * sends it to those who watch the tile. Ends of shields and ruins come about through time alone,
 * so refreshes are planned for them on the agenda.
 */
#include "server/world/Castles.h"

#include <algorithm>

#include "lib/protocol/Commands.h"
#include "rules/CastleMove.h"
#include "server/Areas.h"
#include "server/GameServer.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/Player.h"
#include "server/Results.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

/// Where it stands, and what his client and his neighbours have been told last.
struct Site {
  int pos = 0;
  int state = SLG_MY_CASTLE_STATE::NotInit;
  Value record;
  double shieldEnd = 0;
};
KEPT(Site, pos, state, record, shieldEnd)

/// Near the coast, where everybody begins. Those of one village can help each other.
constexpr SlgGrid kVillages[] = {{26, 122}, {122, 26}, {26, 282}, {282, 26}, {374, 204}};
constexpr int kVillageSize = 5;

double totalProsperity(Player& player) { return static_cast<double>(player.of<HomeCity>().castle.total); }

}  // namespace

// owners_ is built anew from the sites, and the refreshes are planned again from the times kept
// with each city. Ends that have already passed plan nothing.
void Castles::start() {
  for (const auto& [account, player] : world_.server.players()) {
    const int pos = posOf(*player);
    if (pos == 0) continue;
    owners_[pos] = player.get();
    const HomeCity& city = player->of<HomeCity>();
    planRefresh(*player, city.shieldEnd);
    planRefresh(*player, city.castle.getRuinsEnd());
  }
}

int Castles::posOf(Player& player) { return player.of<Site>().pos; }

Player* Castles::ownerOf(int pos) const {
  const auto found = owners_.find(pos);
  return found == owners_.end() ? nullptr : found->second;
}

std::vector<Player*> Castles::ownersIn(int block) const {
  std::vector<Player*> owners;
  // The block is given as the key of its corner tile.
  const SlgGrid corner = convertKeyToGrid(block);
  for (int x = corner.x; x < corner.x + SlgBigGrid; ++x) {
    // Keys of one x that differ in y lie next to each other in the map, so each x takes one range,
    // with its end left out.
    const auto end = owners_.lower_bound(convetGridToKey(x, corner.y + SlgBigGrid));
    for (auto at = owners_.lower_bound(convetGridToKey(x, corner.y)); at != end; ++at) {
      owners.push_back(at->second);
    }
  }
  return owners;
}

int Castles::stateOf(Player& player) const {
  using namespace SLG_MY_CASTLE_STATE;
  if (posOf(player) == 0) return NotInit;
  return player.of<HomeCity>().castle.isRuins(world_.agenda.now()) ? Ruins : Nomarl;
}

Value Castles::describe(Player& player) const {
  auto& city = player.of<HomeCity>();
  const double now = world_.agenda.now();
  return Value::record({{"pos", posOf(player)},
                        {"player_id", player.id},
                        {"league_id", player.league},
                        {"name", player.name},
                        {"dh", player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)},
                        {"lv", buildingLevelOf(player, E_BUILDING_TYPE::DONGFU)},
                        {"totle_prosperity", city.castle.total},
                        {"reduce_prosperity", city.castle.total - city.castle.getCurrent(now)},
                        {"safe_state", city.shieldEnd > now ? 1 : 0}});
}

void Castles::dropShield(Player& player) {
  double& shield = player.of<HomeCity>().shieldEnd;
  if (shield <= world_.agenda.now()) return;
  // The present moment will do as the end, since describe() calls a castle safe only while the end
  // is later than now.
  shield = world_.agenda.now();
  player.push(Cmd::city_shield, Value::record({{"safe_time", shield}}));
  refresh(player);
}

void Castles::refresh(Player& player) {
  Site& site = player.of<Site>();
  if (site.pos == 0) return;
  // One that has been lengthened looks the same, and has to end all the same.
  const double shieldEnd = player.of<HomeCity>().shieldEnd;
  // Has to come before the records are compared: those say merely whether there is a shield, not
  // until when.
  if (std::exchange(site.shieldEnd, shieldEnd) != shieldEnd) planRefresh(player, shieldEnd);
  const Value record = describe(player);
  if (record == site.record) return;
  site.record = record;
  world_.watch.tell(site.pos, Cmd::world_castles, Value::record({{"castle_info", Value::list({record})}}));
  const int state = stateOf(player);
  // The owner hears of his state just when it has changed, though his neighbours have been told of
  // the new record.
  if (std::exchange(site.state, state) == state) return;
  player.push(Cmd::castle_state, Value::record({{"op", 0}, {"state", state}}));
  // Prosperity comes back by itself.
  if (state == SLG_MY_CASTLE_STATE::Ruins) planRefresh(player, player.of<HomeCity>().castle.getRuinsEnd());
}

void Castles::planRefresh(Player& player, double time) {
  // Planned events can't be taken back. One left over from a shield that was since lengthened does
  // no harm, as refresh() sends nothing when the record is the same.
  if (time > world_.agenda.now()) world_.agenda.at(time, {this, [this, &player] { refresh(player); }});
}

/// Those who see the old place and those who see the new one hear of it.
void Castles::put(Player& player, int pos) {
  Site& site = player.of<Site>();
  // Comes while the site still has its old tile.
  world_.helpers.hideLines(player);
  const int before = std::exchange(site.pos, pos);
  if (before != 0) {
    owners_.erase(before);
    world_.watch.tell(before, Cmd::world_castles, Value::record({{"del_castle", Value::list({before})}}));
  }
  owners_[pos] = &player;
  // Set ahead of refresh(), which then tells the watchers of the new tile but finds no change of
  // state to push.
  site.state = stateOf(player);
  refresh(player);
  // A first castle has no marches or helpers bound to an old place.
  if (before == 0) return;
  world_.marches.redirect(player);
  world_.helpers.endDistant(player);
  world_.marches.tellAttacked(pos);  // those who were coming find nobody
}

void Castles::tellPlace(Player& player) const {
  player.push(Cmd::castle_moved, Value::record({{"pos", posOf(player)}}));
  player.push(Cmd::area_awards, describeAreas(player));
  player.push(Cmd::slg_params, describeAllowances(player));
}

void Castles::settle(Player& player) {
  constexpr double kSafeHours = 24;
  // May be called again for somebody who already has a castle.
  if (posOf(player) != 0) return;
  // The id 7 gives village 2, at 26, 282.
  const auto village = static_cast<std::size_t>(player.id) % std::size(kVillages);
  const int pos = world_.ground.findFree(kVillages[village], kVillageSize);
  // Without a free tile he stays unplaced, and a later call can try again.
  if (pos == 0) return;
  if (player.isNewcomer) {
    double& shield = player.of<HomeCity>().shieldEnd;
    // A shield that lasts longer is not cut short.
    shield = std::max(shield, world_.agenda.now() + kSafeHours * 3600);
    player.push(Cmd::city_shield, Value::record({{"safe_time", shield}}));
  }
  put(player, pos);
  world_.server.at(world_.server.now(), {this, [this, &player] { tellPlace(player); }});
}

void Castles::rebuild(Player& player) {
  constexpr int kNear = 20;
  constexpr double kLostAfter = 0.4;
  if (stateOf(player) != SLG_MY_CASTLE_STATE::Ruins) return;
  Prosperity& castle = player.of<HomeCity>().castle;
  // Output is settled up to now before the prosperity changes.
  settleOutput(player, world_.agenda.now());
  // Of a total of 1000, 400 count as lost from now on.
  castle.lost = static_cast<std::int64_t>(totalProsperity(player) * kLostAfter);
  castle.since = world_.agenda.now();
  tellProsperity(player);
  const int pos = world_.ground.findFree(convertKeyToGrid(posOf(player)), kNear);
  if (pos != 0) put(player, pos);
  tellPlace(player);
}

int Castles::move(Player& player, int pos) {
  if (stateOf(player) != SLG_MY_CASTLE_STATE::Nomarl || !world_.ground.isFree(pos)) return kFailed;
  // Whatever can refuse the move is asked before spend(), since the price isn't given back
  // afterwards.
  if (calcGridAreaIdByKey(pos) > highestAreaOf(player)) return kFailed;
  const Triple price = priceOfCastleMove(player.has(E_ROLE_ATTR_TYPE::TOOL, kCastleMoveItem));
  // What spend() returns when something is missing is passed on as the result code.
  if (const int missing = player.spend({price}, E_SOURCE::USE_IETM)) return missing;
  put(player, pos);
  tellPlace(player);
  return 0;
}

int Castles::gather(Player& player) {
  constexpr int kNear = 12;
  Leagues& leagues = world_.server.leagues;
  const League* league = leagues.leagueOf(player);
  Player* leader = league ? leagues.leaderOf(*league) : nullptr;
  // The leader can't gather to himself, and one without a castle offers no place to go.
  if (!leader || leader == &player || posOf(*leader) == 0) return kFailed;
  if (stateOf(player) != SLG_MY_CASTLE_STATE::Nomarl) return kFailed;
  const int pos = world_.ground.findFree(convertKeyToGrid(posOf(*leader)), kNear);
  if (pos == 0 || calcGridAreaIdByKey(pos) > highestAreaOf(player)) return kFailed;
  if (const int missing = player.spend({tools(LEAGUE_MOVE_CASTLE_ID)}, E_SOURCE::USE_IETM)) return missing;
  put(player, pos);
  tellPlace(player);
  return 0;
}

}  // namespace server
