#include "ui/rank/RankCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.rank.RankCom", &GameClass::rankCom);
