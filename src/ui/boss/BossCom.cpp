#include "ui/boss/BossCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.boss.BossCom", &GameClass::bossCom);
