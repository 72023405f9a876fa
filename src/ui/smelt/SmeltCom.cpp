#include "ui/smelt/SmeltCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.smelt.SmeltCom", &GameClass::smeltCom);
