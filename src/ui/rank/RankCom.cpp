#include "ui/rank/RankCom.h"

#include "GameClass.h"

static const GameModule entry("ui.rank.RankCom", &GameClass::rankCom);
