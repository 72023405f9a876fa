#include "ui/wards/TavernCom.h"

#include "GameClass.h"

static const GameModule entry("ui.wards.TavernCom", &GameClass::tavernCom);
