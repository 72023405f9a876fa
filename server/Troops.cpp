#include "server/Troops.h"

#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "server/Player.h"

namespace server {

TroopSoldiers soldiersIn(Player& player, int troop) {
  TroopSoldiers soldiers;
  for (const int companion : player.of<Lineups>().troops[troop].companions) {
    const AttendantData* member = findCompanion(player, companion);
    if (!member) continue;
    const auto* row = BaseAttendantConfig.find(member->tid);
    const auto* step = BreachConfig.findStep(member->tid, member->breach);
    soldiers.num += member->soldier_num;
    soldiers.max +=
        ((row ? row->soldier_param : 0) * (member->level - 1) + 99) / 100 + (step ? step->soldier_param : 0);
  }
  return soldiers;
}

}  // namespace server
