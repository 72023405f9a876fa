/*
 * Keeps the last run and roster that the server sent and answers questions about the tower from
 * them, the player's own data and the config tables. State comes in through onProtocol and is
 * emptied by clear; the getters work their answers out anew on each call. The last open floor
 * feeds both the settlement and the band behind it, while the best floor decides about first
 * awards, skipped fights and the red number.
 */
#include "ui/ghostDup/GhostDupDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/GhostDupConfig.h"
#include "config/MonsterConfig.h"
#include "data/GameSystemCom.h"
#include "lib/protocol/Commands.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

static const GameModule ghostDupDBModule("ui.ghostDup.GhostDupDB", &GameClass::ghostDupDB);

namespace {

// Finds the first row whose column equals the value exactly, not one that exceeds it. A value that
// the table jumps over therefore gives nothing, and the callers choose their own fallback.
std::optional<int> findFloor(std::int64_t GhostDupConfigRow::*column, int value) {
  const auto& floors = GhostDupConfig.getRows();
  const auto found = std::ranges::find(floors, value, column);
  return found == floors.end() ? std::nullopt : std::optional(static_cast<int>(found->id));
}

}  // namespace

void GhostDupDB::clear() {
  run_ = {};
  companions_.clear();
  talismans_.clear();
}

void GhostDupDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::ghost_run) {
    // Assigns a whole new Run, so the lineup and the taken floors, which are not named here, start
    // empty before the loops below fill them. The named fields must stay in the order in which Run
    // declares them.
    run_ = {.floor = data["ghost_id"].toInt<int>(),
            .state = data["state"].toInt<int>(),
            .last = data["max_ghost_id"].toInt<int>(),
            .revivals = data["relived"].toInt<int>(),
            .best = data["all_thru"].toInt<int>()};
    for (const Value& place : data["bat_queue"].items()) {
      run_.queue.put(place["pos"].toInt(), place["tid"].toInt());
    }
    for (const Value& floor : data["got_ids"].items()) run_.taken.insert(floor.toInt<int>());
  } else if (command == Cmd::ghost_roster) {
    // Each roster replaces the one before; without this the same companions would pile up with
    // every answer.
    companions_.clear();
    talismans_.clear();
    for (const Value& record : data["own_atts"].items()) companions_.push_back(parseAttendantData(record));
    for (const Value& record : data["own_tals"].items()) {
      talismans_.push_back(Game->talismanDB->parseTalismanData(record));
    }
  }
}

// --- the run ---

int GhostDupDB::calculateNowOpenedMaxDupId() const {
  // The server's limit for the run goes before the player's rank, so a rank gained on the way does
  // not move the end of the run.
  if (run_.last > 0) return run_.last;
  std::int64_t last = 0;
  for (const GhostDupConfigRow& floor : GhostDupConfig.getRows()) {
    // The last matching row wins, so this needs the rows in ascending order.
    if (floor.dh_limit <= Game->playerDB->getCurDHId()) last = floor.id;
  }
  return static_cast<int>(last);
}

GhostMonster GhostDupDB::getCurMonsterData() const {
  // Goes from floor to dungeon to monster. Without a run this is the monster of floor 1, as the
  // current floor is never below 1.
  const std::int64_t monster = DungeonConfig.monster_id(GhostDupConfig.dup_id(getCurGhostDupID()));
  return {MonsterConfig.name(monster), MonsterConfig.spine_ani(monster)};
}

/// Floors count that have been beaten.
GhostSettlement GhostDupDB::getSettlement() const {
  // On floor 7, NORMAL or DEAD counts as 6 floors and any other state as 7. Without a run the
  // result stays at 0.
  const bool isBeaten = run_.state != E_GHOST_DUP_STATE::NORMAL && run_.state != E_GHOST_DUP_STATE::DEAD;
  const bool isAtTheEnd = calculateNowOpenedMaxDupId() <= run_.floor;
  return {.floor = isBeaten ? run_.floor : std::max(run_.floor - 1, 0),
          .next = isAtTheEnd ? getNextOpenMaxPassIdAndNeedDh() : std::nullopt};
}

std::optional<GhostFloorBand> GhostDupDB::getNextOpenMaxPassIdAndNeedDh() const {
  const auto* next = GhostDupConfig.find(calculateNowOpenedMaxDupId() + 1);
  if (!next) return {};
  GhostFloorBand band{static_cast<int>(next->id), static_cast<int>(next->dh_limit)};
  for (const GhostDupConfigRow& floor : GhostDupConfig.getRows()) {
    // If floor 31 is next and floors 31 to 40 share its limit, the band ends at 40. The break
    // relies on limits that do not fall from row to row.
    if (floor.id <= next->id || floor.dh_limit < next->dh_limit) continue;
    if (floor.dh_limit > next->dh_limit) break;
    band.last = static_cast<int>(floor.id);
  }
  return band;
}

// --- the best floor ever ---

std::vector<int> GhostDupDB::getFirstPassCanGetList() {
  std::vector<int> floors;
  for (const GhostDupConfigRow& floor : GhostDupConfig.getRows()) {
    if (!floor.first_thru.empty()) floors.push_back(static_cast<int>(floor.id));
  }
  return floors;
}

bool GhostDupDB::checkHaveCanGetFirstPassAward() const {
  return Game->playerDB->isInLeague() && std::ranges::any_of(getFirstPassCanGetList(), [this](int floor) {
           return floor <= run_.best && !checkFirstPassAwardGot(floor);
         });
}

// The check for 0 comes first, so the table is not asked about a floor 0 before anything has been
// beaten.
bool GhostDupDB::checkThisDupCanShip(int floor) const {
  return run_.best > 0 && floor <= GhostDupConfig.dh_fast_bat(run_.best);
}

std::int64_t GhostDupDB::getRedNum() const {
  const bool canEnter =
      Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::GHOST_DUP) && Game->playerDB->isInLeague();
  if (!canEnter) return 0;
  // Waiting first awards add 1 together, however many there are: 2 attempts and three awards make
  // 3.
  return Game->playerDB->getGhostDupLeftTimes() + (checkHaveCanGetFirstPassAward() ? 1 : 0);
}

// --- places of the lineup ---

int GhostDupDB::getDeployAttendantOpenId(int position) {
  return findFloor(&GhostDupConfigRow::bat_att_num, position).value_or(1);
}

int GhostDupDB::getDeployTalismanOpenId(int slot) {
  return findFloor(&GhostDupConfigRow::bat_tal_num, slot).value_or(0);
}

std::optional<int> GhostDupDB::getDeployHaloOpenId() {
  return findFloor(&GhostDupConfigRow::open_restrain, 1);
}

std::string GhostDupDB::getRoleSpinePath() {
  const char* const figure = Game->playerDB->getGender() == 2 ? "130" : "140";
  return std::string("battle/model/") + figure + "/skeleton";
}
