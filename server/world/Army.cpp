/*
 * Works out what marching and fighting cost the companions of one team. Both costs are written
 * into each companion's data and passed on with updateCompanion(), while the caller gets the sums.
 */
#include "server/world/Army.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "rules/CompanionGrowth.h"
#include "server/Companions.h"
#include "server/HomeCity.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Troops.h"
#include "types/HallBuildingType.h"

namespace server {
namespace {

constexpr int kSpiritOfMarch = 5;

}  // namespace

Lineup armyOf(Player& player, int team) { return lineupOf(player, troopOf(player, team)); }

Losses loseSoldiers(Player& player, int team, double share) {
  constexpr double kHealed = 0.3;
  // In ten-thousandths: 2000 gives 0.2.
  const double arts =
      static_cast<double>(technologyEffectOf(player, E_TECHDEV_ATTR_TYPE::BATTLE_RECOVERY_SPEED)) / 10000;
  Losses losses;
  for (AttendantData* member : companionsIn(player, team)) {
    // Of 1000 soldiers a share of 0.25 loses 250. Of these 75 are healed and, with arts of 0.2,
    // another 15, so 160 are gone.
    const auto lost = std::llround(static_cast<double>(member->soldier_num) * std::clamp(share, 0.0, 1.0));
    if (lost == 0) continue;
    const auto healed = static_cast<std::int64_t>(static_cast<double>(lost) * kHealed);
    const auto byArts = static_cast<std::int64_t>(static_cast<double>(healed) * arts);
    member->soldier_num -= lost - healed - byArts;
    losses.all += lost;
    losses.healed += healed;
    losses.healedByArts += byArts;
    updateCompanion(player, *member);
  }
  return losses;
}

int tire(Player& player, int team, double now) {
  const std::vector<AttendantData*> members = companionsIn(player, team);
  // Asked of the whole team before anything is taken, so a refused march costs nobody spirit.
  const bool isTired = std::ranges::any_of(
      members, [now](const AttendantData* member) { return spiritOf(*member, now).points <= 0; });
  if (isTired) return 0;
  for (AttendantData* member : members) {
    member->spirit = std::max(spiritOf(*member, now).points - kSpiritOfMarch, 0);
    // The points stored are those of this moment, so the time they are counted from has to move
    // along.
    member->spirit_last_recover = now;
    updateCompanion(player, *member);
  }
  return kSpiritOfMarch * static_cast<int>(members.size());
}

}  // namespace server
