#include "ui/wards/TavernCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.wards.TavernCom", &GameClass::tavernCom);
