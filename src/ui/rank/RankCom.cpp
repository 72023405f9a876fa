/*
 * Sends the requests for leaderboards and hands the replies to `RankDB`, which stores them by
 * board. Screens read from there, not from the reply. A reply about the player's own rank also
 * sets off `ON_RANK_UPDATE`.
 */
#include "ui/rank/RankCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/rank/RankDB.h"

static const GameModule rankComModule("ui.rank.RankCom", &GameClass::rankCom);
// Type 0 means that no board was named, and opens `DONGFU`.
static const SystemEntry rankComSystem(E_SYSTEM_TYPE::RANK, {.open = [](int type) {
                                         Game->rankCom->openRankUI(type == 0 ? E_RANK_TYPE::DONGFU : type);
                                       }});

/// The replies don't name the board.
RankCom::RankCom() {
  // Taken from the request that comes back with the reply, so a late answer is still filed under
  // the board it was asked for.
  const auto typeOf = [](const Reply& reply) { return reply.sent["type"].toInt<int>(); };
  commands({
      {Cmd::rank_list,
       {[typeOf](const Reply& reply) { Game->rankDB->initRankList(typeOf(reply), reply.data); }, callback()}},
      {Cmd::my_rank,
       {[typeOf](const Reply& reply) { Game->rankDB->initMyRank(typeOf(reply), reply.data); }, callback(),
        [] { engine::events().dispatch(GlobalEvent::ON_RANK_UPDATE); }}},
  });
}

void RankCom::reqRankList(int type, int first, int last, Done done) {
  request(Cmd::rank_list, {type, first, last}, std::move(done));
}

void RankCom::reqRank(int type, Done done) { request(Cmd::my_rank, {type}, std::move(done)); }
