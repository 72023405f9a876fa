/*
 * Sorts map objects into the player's own, his league's and all others, and derives colours,
 * soldiers' dress and area pictures for them.
 */
#include "ui/slg/slgActor/Owner.h"

#include "GameClass.h"
#include "engine/core/Format.h"
#include "types/SlgType.h"
#include "ui/role/PlayerDB.h"

Owner ownerOf(std::int64_t player, std::int64_t league) {
  if (Game->playerDB->isPlayerSelf(player)) return Owner::Self;
  // Without the first test, two players with league 0 would pass for fellows.
  return league > 0 && league == Game->playerDB->getLeagueID() ? Owner::League : Owner::Other;
}

engine::Color colorOf(Owner owner) {
  constexpr engine::Color kFriend{0xB5, 0xDC, 0xA4};
  constexpr engine::Color kForeign{0xF0, 0x9A, 0x80};
  return owner == Owner::Other ? kForeign : kFriend;
}

const char* dressOf(Owner owner) {
  if (owner == Owner::Self) return "";
  return owner == Owner::League ? "league" : "enemy";
}

std::string areaMarkOf(const char* name, int tile) {
  const int area = calcGridAreaIdByKey(tile);
  // Area 3 with "slg_castle_area" gives "gameres/slg/map/slg_castle_area3.png".
  if (area <= 1 || area == SpeicialAreaId) return {};
  return engine::formatText("gameres/slg/map/%s%d.png", name, area);
}
