#include "data/GameCom.h"

#include "GameClass.h"

static const GameModule entry("data.TinyCom", &GameClass::tinyCom);
