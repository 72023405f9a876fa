#include "ui/mainhall/HallCom.h"

#include "GameClass.h"

static const GameModule entry("ui.mainhall.HallCom", &GameClass::hallCom);
