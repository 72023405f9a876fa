#include "ui/dailyDungeon/DailyDungeonCom.h"

#include "GameClass.h"

static const GameModule entry("ui.dailyDungeon.DailyDungeonCom", &GameClass::ddCom);
