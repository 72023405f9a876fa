#include "ui/dailyDungeon/DailyDungeonCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.dailyDungeon.DailyDungeonCom", &GameClass::ddCom);
