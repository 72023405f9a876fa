#include "ui/boss/BossDB.h"

#include "GameClass.h"

static const GameModule gameModule("ui.boss.BossDB", &GameClass::bossDB);
