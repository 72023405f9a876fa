/*
 * Keeps a rare monster and a precious mine coming and going in each area whose tables have one. A
 * spot is either on the map, with a tile, or away, with a time of return; appear and awaitReturn
 * switch between the two by replacing the whole record. The agenda calls appear when the time has
 * come, and forget starts the next wait once the tile is bare. Clients hear of single changes at
 * once, while the chat gathers new places into one message.
 */
#include "server/world/RareSpots.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <utility>

#include "config/LanguageConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "lib/protocol/Commands.h"
#include "server/GameServer.h"
#include "server/Records.h"
#include "server/World.h"
#include "types/ContentType.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

constexpr double kStay = 4 * 3600;
constexpr double kPause = 600;

// Gives the first fitting row, or 0 if the area has none, in which case appear does nothing.
int rareMonsterOf(int area) {
  const auto& rows = WorldMonsterConfig.getRows();
  const auto found = std::ranges::find_if(rows, [area](const WorldMonsterConfigRow& row) {
    return row.type == SLG_MON_TYPE::Locate && row.area == area;
  });
  return found == rows.end() ? 0 : static_cast<int>(found->id);
}
int preciousMineOf(int area) {
  const auto& rows = WorldMineConfig.getRows();
  const auto found = std::ranges::find_if(rows, [area](const WorldMineConfigRow& row) {
    return row.mine_type == SLG_MINE_TYPE::Precious && row.area == area;
  });
  return found == rows.end() ? 0 : static_cast<int>(found->id);
}

Value countIn(int area, int count) { return Value::record({{"area_id", area}, {"num", count}}); }

}  // namespace

std::map<RareSpots::Kind, RareSpot>& RareSpots::spots() const {
  return world_.server.of<RareSpotBook>().spots;
}

void RareSpots::start() {
  for (auto& [kind, spot] : spots()) {
    // A spot may still name a tile whose thing is gone. Its time of return is then 0, as appear
    // left it, so its return is already due.
    const bool isThere =
        spot.pos != 0 && (world_.ground.findMonster(spot.pos) || world_.ground.findMine(spot.pos));
    if (isThere) continue;
    spot.pos = 0;
    planReturn(kind);
  }
  sayWhereSoon();
}

Value RareSpots::describe() {
  // The first question fills the map. Later ones find entries, even for those that are away, and
  // place nothing.
  if (spots().empty()) {
    for (int area = 1; area < SpeicialAreaId; ++area) {
      appear({area, false});
      appear({area, true});
    }
  }
  Value::List monsters;
  Value::List mines;
  for (const auto& [kind, spot] : spots()) {
    if (spot.pos != 0) (kind.second ? mines : monsters).push_back(countIn(kind.first, 1));
  }
  return Value::record({{"code", 0}, {"spec_monster", monsters}, {"spec_mine", mines}});
}

void RareSpots::appear(const Kind& kind) {
  const auto& [area, isMine] = kind;
  const int npc = isMine ? preciousMineOf(area) : rareMonsterOf(area);
  if (npc == 0) return;
  const int pos = world_.ground.findFreeIn(area);
  // With no free tile the spot waits like one that has just gone, and tries again afterwards.
  if (pos == 0) return awaitReturn(kind);
  const double end = world_.agenda.now() + kStay;
  // This also clears isTold, so that the chat will name the new place.
  spots()[kind] = {.pos = pos};
  isMine ? world_.ground.place(pos, Mine{.npc = npc, .left = stockOf(npc), .end = end})
         : world_.ground.place(pos, Monster{.npc = npc, .end = end});
  tell(kind);
  sayWhereSoon();
}

void RareSpots::forget(int pos) {
  const auto found =
      std::ranges::find_if(spots(), [pos](const auto& entry) { return entry.second.pos == pos; });
  if (found == spots().end()) return;
  // This has to come before tell, which reads the tile to choose between 1 and 0.
  awaitReturn(found->first);
  tell(found->first);
}

/// Those that would have come and gone while nobody played are left out: whoever comes back finds some.
void RareSpots::awaitReturn(const Kind& kind) {
  // When the agenda runs at the present time, the pause of ten minutes counts. When it is ten
  // hours behind, the return moves to two hours before the present, so that the thing still stands
  // for two of its four hours.
  spots()[kind] = {.returns = std::max(world_.agenda.now() + kPause, world_.server.present() - kStay / 2)};
  planReturn(kind);
}

void RareSpots::planReturn(const Kind& kind) {
  // The kind is copied, since the call comes later and describe passes temporaries.
  world_.agenda.at(spots()[kind].returns, {this, [this, kind] { appear(kind); }});
}

void RareSpots::tell(const Kind& kind) {
  const Value count = Value::list({countIn(kind.first, spots()[kind].pos != 0 ? 1 : 0)});
  world_.server.tellAll(Cmd::rare_spots,
                        Value::record({{kind.second ? "spec_mine" : "spec_monster", count}}));
}

// --- what the chat says, as nobody finds them by chance ---

/// Most come together: one message tells of all of them.
void RareSpots::sayWhereSoon() {
  constexpr double kMoment = 1;
  // Several appearances plan several calls; the first tells of all the new places, and the others
  // find nothing left to say.
  world_.agenda.at(world_.agenda.now() + kMoment, {this, [this] { sayWhere(); }});
}

void RareSpots::sayWhere() {
  constexpr int kHaveCome = 12;  // a row of `LanguageConfig`
  std::string places;
  Value::List links;
  for (auto& [kind, spot] : spots()) {
    // The order matters: one that is away must not be marked as told. The exchange marks a new one
    // while asking about it.
    if (spot.pos == 0 || std::exchange(spot.isTold, true)) continue;
    const auto& [area, isMine] = kind;
    links.push_back(param(E_CONTENT_TYPE::SLG_POS, {spot.pos}));
    // The number in brackets is the link's place in the list, counted from 1, because the link has
    // already been added.
    places += fmt::format(
        "\n{}[{}]",
        isMine ? WorldMineConfig.desc(preciousMineOf(area)) : WorldMonsterConfig.name(rareMonsterOf(area)),
        links.size());
  }
  if (links.empty()) return;
  world_.server.say(LanguageConfig.content(kHaveCome) + places, links);
}

}  // namespace server
