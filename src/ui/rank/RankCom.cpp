#include "ui/rank/RankCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/rank/RankDB.h"

static const GameModule gameModule("ui.rank.RankCom", &GameClass::rankCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::RANK, {.open = [](int type) {
                                       Game->rankCom->openRankUI(type == 0 ? E_RANK_TYPE::DONGFU : type);
                                     }});

/// The replies don't name the board.
RankCom::RankCom() {
  const auto typeOf = [](const Reply& reply) { return reply.sent[0].toInt<int>(); };
  commands({
      {23000,
       {[typeOf](const Reply& reply) { Game->rankDB->initRankList(typeOf(reply), reply.data); }, callback()}},
      {23001,
       {[typeOf](const Reply& reply) { Game->rankDB->initMyRank(typeOf(reply), reply.data); }, callback(),
        [] { engine::events().dispatch(GlobalEvent::ON_RANK_UPDATE); }}},
  });
}

void RankCom::reqRankList(int type, int first, int last, Done done) {
  request(23000, {type, first, last}, std::move(done));
}

void RankCom::reqRank(int type, Done done) { request(23001, {type}, std::move(done)); }
