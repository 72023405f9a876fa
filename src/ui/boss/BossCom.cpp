#include "ui/boss/BossCom.h"

#include "GameClass.h"

static const GameModule entry("ui.boss.BossCom", &GameClass::bossCom);
