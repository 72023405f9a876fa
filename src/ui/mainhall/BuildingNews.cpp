/*
 * Picks at most one short text for a place. Each check returns as soon as it applies, so the order
 * of the checks is the order of importance, and a place without checks of its own gets the empty
 * text.
 */
#include "ui/mainhall/BuildingNews.h"

#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"
#include "ui/league/LeagueDB.h"
#include "ui/lingshan/LingShanCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/wards/TavernDB.h"

namespace {

// The count is capped for display: 120 is told as 99. Zero and less give no text at all.
std::string tellCount(std::int64_t count) {
  constexpr std::int64_t kMost = 99;
  return count > 0 ? stringCfgCom.contentfmt("home_tips_5", std::min(count, kMost)) : "";
}

// An incomplete line-up hides a waiting award, and both hide the number of tries left, which is
// told only when neither applies.
std::string getArenaNews() {
  const BowDB& arena = *Game->bowDB;
  const bool isIncomplete =
      arena.checkDeployTotalRed(E_SYSTEM_TYPE::BOW_SS) || arena.checkDeployTotalRed(E_SYSTEM_TYPE::BOW);
  if (isIncomplete) return stringCfgCom.content("defend_optimize_tips");
  if (Game->lingshanCom->CheckHasAwardCanGain()) return stringCfgCom.content("ling_shan_tips7");
  return tellCount(arena.getBowTotalLeftTimes());
}

std::string getLeagueNews() {
  const LeagueDB& league = *Game->leagueDB;
  // Without a league there is no news, whatever the league's store still says.
  if (!Game->playerDB->isInLeague()) return "";
  if (league.isCanDonate()) return stringCfgCom.content("league_donate");
  if (league.isShowLeagueSkillRed()) return stringCfgCom.content("league_skill");
  return league.isLeagueGiftRed() ? stringCfgCom.content("league_gift") : "";
}

}  // namespace

std::string getBuildingNews(int place) {
  if (place == E_BUILDING::DOUFATAI) return getArenaNews();
  if (place == E_BUILDING::JIJIE) return tellCount(Game->tavernDB->getTavernRedNum());
  return place == E_BUILDING::SHANMEN ? getLeagueNews() : "";
}
