#include "ui/rank/RankCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.rank.RankCom", &GameClass::rankCom);
static const SystemEntry ranks(E_SYSTEM_TYPE::RANK,
                               {.open = [](int page) { Game->rankCom->openRankUI(page); }});
