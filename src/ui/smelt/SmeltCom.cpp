#include "ui/smelt/SmeltCom.h"

#include "GameClass.h"

static const GameModule entry("ui.smelt.SmeltCom", &GameClass::smeltCom);
