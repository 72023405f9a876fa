#include "plateform/battle/models/BattleCom.h"

#include "GameClass.h"

static const GameModule entry("plateform.battle.models.BattleCom", &GameClass::battleCom);
