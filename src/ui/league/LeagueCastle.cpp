/*
 * Offers to move the player's castle to his league's gathering place by using up an item.
 * LeagueCom::openMoveCastle() turns away players without a league and leaders, then asks the
 * server for the tile; offerMove() checks the tile's area before it puts the question.
 */
#include "GameClass.h"
#include "config/WorldAreaConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "lib/protocol/Commands.h"
#include "types/SlgType.h"
#include "ui/common/ComTipUI.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/task/TaskCom.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

// The item that moves the player's castle to where his league gathers.

namespace {

void tell(const char* key) { Game->tipMsg(stringCfgCom.content(key)); }

/// The world opens area by area, towards its middle.
void offerMove(int tile) {
  const int area = calcGridAreaIdByKey(tile);
  if (area == 0) return tell("slg_movecastle_tips9");
  // With 3 as the highest open area, a tile in area 3 is offered, while one in area 4 leads to
  // that area's tasks instead.
  if (area > Game->slgCom->getCanMoveMaxAreaId()) {
    return askFirst(stringCfgCom.contentfmt("slg_movecastle_tips8", WorldAreaConfig.sName(area)),
                    {Game->taskCom, [area] { Game->taskCom->openWorldAreaTaskUI(area); }});
  }
  const auto move = [] {
    // The stack is looked up when the move is sent, not when the question opens.
    const auto stack = Game->toolDB->getToolSidByTid(LEAGUE_MOVE_CASTLE_ID);
    if (stack) Game->toolCom->reqToUseItemByID(*stack, 1);
  };
  Game->leagueCom->ask(Game->leagueCom, {.text = [] { return stringCfgCom.content("slg_movecastle_league"); },
                                         .send = move,
                                         .command = Cmd::use_tool});
}

}  // namespace

void LeagueCom::openMoveCastle() {
  if (!Game->playerDB->isInLeague()) return tell("league_shop_tips");
  if (Game->leagueDB->getMyData().my_job_id == E_LEAGUE_JOB::LEADER) return tell("slg_movecastle_tips7");
  request(Cmd::castle_list, {1}, opening([](const engine::Value& reply) {
            const int tile = reply["info"][0]["pos"].toInt<int>();
            // Tile 0 means there is no place to go to, and the player's own tile needs no move;
            // both give the same tip.
            const bool isThere = tile == 0 || tile == Game->slgCom->getSelfPos();
            isThere ? tell("slg_movecastle_nowhere") : offerMove(tile);
          }));
}
