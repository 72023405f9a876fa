#include "ui/mainhall/HallCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.mainhall.HallCom", &GameClass::hallCom);
