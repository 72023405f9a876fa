#include "ui/boss/BossCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.boss.BossCom", &GameClass::bossCom);
static const SystemEntry boss(E_SYSTEM_TYPE::BOSS, {.open = [](int) { Game->bossCom->openBossUI(); }});
