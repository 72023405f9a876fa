/*
 * Gathers the facts about caves that several screens share: texts for level, bonus, time and
 * league, the output icons, the league checks and the numbering of ranking boards. Most of these
 * functions just read game state and return a value; showCaveOutput fills widgets, and
 * checkInLeague may put a tip or dialog on the screen.
 */
#include "ui/slg/slgContest/CaveFacts.h"

#include <algorithm>

#include "GameClass.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldFairyLandLvConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/AttrType.h"
#include "types/RowKey.h"
#include "types/SystemFuncType.h"
#include "ui/common/ItemCell.h"
#include "ui/league/LeagueCom.h"
#include "ui/rank/RankCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Numbers.h"

namespace {

const WorldFairyLandLvConfigRow* levelRow(int cave, int level) {
  return WorldFairyLandLvConfig.find(rowKey(level, 10, cave));
}

}  // namespace

// Takes the conquests in total, not those within the level. The second number of time_range is the
// total at which the level is complete; without one, just the level is shown. An end of 12 with 8
// conquests leaves 4 missing, and from 12 on the "slg_cave_lv2" text replaces the count.
std::string describeCaveLevel(int cave, int level, std::int64_t conquests) {
  const auto* row = levelRow(cave, level);
  const std::int64_t last = row && row->time_range.size() > 1 ? row->time_range[1] : 0;
  if (last == 0) return stringCfgCom.contentfmt("common_lv3", level);
  const std::int64_t missing = std::max<std::int64_t>(last - conquests, 0);
  if (missing == 0) return stringCfgCom.contentfmt("slg_cave_lv2", level);
  return stringCfgCom.contentfmt("slg_cave_lv", level, missing);
}

std::string describeCaveLevel(const ContestCave& cave) {
  const auto* row = levelRow(cave.id, cave.fl_level);
  // conquered_num counts from the start of the present level, so the level's first number is added
  // to get the total: a range of {5, 12} with 3 conquests passes on 8.
  const std::int64_t first = row && !row->time_range.empty() ? row->time_range.front() : 0;
  return describeCaveLevel(cave.id, cave.fl_level, first + cave.conquered_num);
}

std::string describeCaveBonus(int cave, int level) {
  const auto* row = levelRow(cave, level);
  const Triple resource{E_ROLE_ATTR_TYPE::RESOURCE, static_cast<int>(WorldFairyLandConfig.res_type(cave))};
  return stringCfgCom.contentfmt("slg_cave_add_rate", Game->attrCom->getName(resource),
                                 row ? row->buff_rate / 100 : 0);
}

std::string describeCaveTime(int cave, int state) {
  if (!Game->slgCom->checkCaveInTimeOpen(cave)) return SlgContest::getCaveOpenTimeDesc(state);
  const double left = SlgContest::getCaveOpenTime().closing - TimeUtil->getCurTimeStamp();
  // Held at 0, so a clock already past the closing time does not show a negative rest.
  return stringCfgCom.contentfmt("slg_cave_time0", TimeEx::Get24FormatStr(std::max(left, 0.0)));
}

std::string describeLeague(std::int64_t league, const std::string& name) {
  return league == 0 ? stringCfgCom.content("common_none") : name;
}

void showCaveOutput(engine::Node& root, int cave, int level) {
  fillPlaces(root, "panItem", Game->slgCom->getCaveOutput(cave, level),
             [](engine::Widget& place, const Triple& award) {
               initTinyIconAndTips(engine::get<engine::ImageView>(place, "imgRes"), award);
               write(place, {{"lanResCount", common_util::unitConvert(award.amount)}});
             });
}

// League 0 means none. Without the first test, a player whose league id is 0 would pass as owner
// of a cave nobody holds.
bool isOwnLeague(std::int64_t league) { return league != 0 && league == Game->playerDB->getLeagueID(); }

// Tells the player why when it returns false, so callers need no message of their own. The system
// check comes first, so the dialog that leads to the leagues does not appear while they are still
// locked.
bool checkInLeague() {
  if (!Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::LEAGUE)) {
    Game->tipMsg(stringCfgCom.content("slg_cave_open_tips"));
    return false;
  }
  if (Game->playerDB->isInLeague()) return true;
  Game->tinyCom->showModalDialog({.content = stringCfgCom.content("slg_cavv_onin_league"),
                                  .callback1 = {Game->slgCom, [] {}},
                                  .callback2 = {Game->slgCom, [] { Game->leagueCom->openLeague(); }}});
  return false;
}

// CCSlgRank takes this number apart again by division and remainder, so the two have to change
// together.
int boardOf(int cave, CaveBoard kind) { return E_RANK_TYPE::SLG_CONTEST * cave + static_cast<int>(kind); }

int personalBoardOf(int cave, std::int64_t defendingLeague) {
  // A cave without a league, with 0 as defender, gives the attackers' board to everyone.
  return boardOf(cave, isOwnLeague(defendingLeague) ? CaveBoard::Defenders : CaveBoard::Attackers);
}
