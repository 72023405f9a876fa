/*
 * Posts a tile to the league's chat; who is in no league gets a tip and nothing is sent.
 */
#include "ui/slg/slgFavorites/ShareTile.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "types/ChatType.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"

void shareTile(int pos) {
  if (!Game->playerDB->isInLeague()) return Game->tipMsg(stringCfgCom.content("league_shop_tips"));
  Game->slgCom->reqFavoriteShare(E_CHAT_CHANNEL::CN_LEAGUE, pos);
}
