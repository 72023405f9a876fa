/*
 * Answers whether a red mark is due, for the button, the tabs, the cards and the skins. The broad
 * checks are put together from the narrow ones: `checkRedNotify` asks `checkAttendantPageRed`,
 * which runs `needsAttention` on each companion of the roster until one says yes. Nothing is
 * stored; every call reads the databases in `Game` anew, so an answer holds only until they
 * change.
 */
#include "ui/attendant/AttendantRed.h"

#include <algorithm>

#include "GameClass.h"
#include "config/AttendantSkinConfig.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/Pellets.h"
#include "ui/deploy/DeployDB.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/TavernDB.h"

namespace {

bool isMine(const AttendantData& companion) { return Game->attendantDB->isHaveAttendant(companion.id); }

/// Levels and pellets that could be better only count for those that fight.
bool isInLineup(const AttendantData& companion) { return Game->deployDB->checkIsInDeploy(companion.id); }

bool canWashPellet(const AttendantData& companion) {
  return checkAttActivePelletQualityWash(companion, E_COLOR_TYPE::GREEN) > 0;
}

// Doesn't ask whose the companion is: the roster holds only the player's, and `checkAttendantRed`
// asks before it calls. The level check brings its own test of the lineup, while washing pellets
// gets it here.
bool needsAttention(const AttendantData& companion) {
  return isCanBreach(companion) || getPelletRedNum(companion) > 0 || checkAptiRed(companion) ||
         checkLevelRed(companion) || (isInLineup(companion) && canWashPellet(companion));
}

}  // namespace

// The walk through the roster comes last, as it costs the most and is skipped when the atlas
// already has something.
bool checkRedNotify() {
  const TavernDB& atlas = *Game->tavernDB;
  return atlas.getAllSingleAtlasCanGetNum() || atlas.getCombiUngetNum() > 0 || checkAttendantPageRed();
}

bool checkAttendantPageRed() {
  const auto& roster = Game->attendantDB->getAttendantsList();
  // Asked once before the walk, since the answer is the same for all companions. It marks the page
  // only if at least one of the roster is in the lineup.
  const bool hasEquipment = Game->equipDB->calcEquipAllRed();
  return std::ranges::any_of(roster,
                             [hasEquipment](const AttendantPtr& companion) {
                               return needsAttention(*companion) || (hasEquipment && isInLineup(*companion));
                             }) ||
         checkUngetAndHaveChipAttendant();
}

bool checkAttendantRed(const AttendantData& companion) {
  return isMine(companion) && needsAttention(companion);
}

bool checkInfoPageRed(const AttendantData& companion) {
  return isMine(companion) && (isCanBreach(companion) || checkLevelRed(companion));
}

bool checkLevelRed(const AttendantData& companion) {
  return isMine(companion) && isInLineup(companion) && !isNeedToBreach(companion) && isCanUpgrade(companion);
}

bool checkBreachPageRed(const AttendantData& companion) {
  return isMine(companion) && isCanBreach(companion);
}

bool checkPelletPageRed(const AttendantData& companion) {
  // Pellets counted by `getPelletRedNum` matter for any companion of the player's, but a possible
  // wash only for one in the lineup.
  return isMine(companion) &&
         (getPelletRedNum(companion) > 0 || (isInLineup(companion) && canWashPellet(companion)));
}

bool checkSkinRed(int tid, int skin) {
  // A skin that is owned already gives no mark, even if its item is still in the bag.
  return !Game->attendantDB->isOwnThisSkin(tid, skin) &&
         Game->toolDB->isHaveTool(static_cast<int>(AttendantSkinConfig.tool_tid(skin)));
}

bool checkSkinsRed(int tid) {
  return std::ranges::any_of(AttendantDB::getSkinList(tid),
                             [tid](int skin) { return checkSkinRed(tid, skin); });
}
