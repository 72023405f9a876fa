/*
 * Finds the companions who stand in a troop and adds up the soldiers they have and can lead.
 */
#include "server/Troops.h"

#include "rules/Soldiers.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "server/Player.h"

namespace server {

std::vector<AttendantData*> companionsIn(Player& player, int troop) {
  std::vector<AttendantData*> companions;
  for (const int tid : troopOf(player, troop).companions) {
    // Ids that the player has no companion for are skipped, so the list may be shorter than the
    // troop but holds no null pointers.
    if (AttendantData* companion = findCompanion(player, tid)) companions.push_back(companion);
  }
  return companions;
}

TroopSoldiers soldiersIn(Player& player, int troop) {
  TroopSoldiers soldiers;
  for (const AttendantData* companion : companionsIn(player, troop)) {
    soldiers.num += companion->soldier_num;
    soldiers.max += calcSoldierMax(companion->tid, companion->level, companion->breach);
  }
  return soldiers;
}

}  // namespace server
