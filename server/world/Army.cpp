#include "server/world/Army.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "rules/CompanionGrowth.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Troops.h"

namespace server {
namespace {

constexpr int kSpiritOfMarch = 5;

}  // namespace

Lineup armyOf(Player& player, int team) { return lineupOf(player, troopOf(player, team)); }

std::int64_t loseSoldiers(Player& player, int team, double share) {
  std::int64_t all = 0;
  for (AttendantData* member : companionsIn(player, team)) {
    const auto lost = std::llround(static_cast<double>(member->soldier_num) * std::clamp(share, 0.0, 1.0));
    if (lost == 0) continue;
    member->soldier_num -= lost;
    all += lost;
    updateCompanion(player, *member);
  }
  return all;
}

int tire(Player& player, int team, double now) {
  const std::vector<AttendantData*> members = companionsIn(player, team);
  const bool isTired = std::ranges::any_of(
      members, [now](const AttendantData* member) { return spiritOf(*member, now).points <= 0; });
  if (isTired) return 0;
  for (AttendantData* member : members) {
    member->spirit = std::max(spiritOf(*member, now).points - kSpiritOfMarch, 0);
    member->spirit_last_recover = now;
    updateCompanion(player, *member);
  }
  return kSpiritOfMarch * static_cast<int>(members.size());
}

}  // namespace server
