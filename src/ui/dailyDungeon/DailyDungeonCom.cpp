#include "ui/dailyDungeon/DailyDungeonCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.dailyDungeon.DailyDungeonCom", &GameClass::ddCom);
static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::LIUDAO, {.open = [](int) { Game->ddCom->openLiudao(); }}},
    {E_SYSTEM_TYPE::SANJIE, {.open = [](int) { Game->ddCom->openSanjie(); }}},
};
