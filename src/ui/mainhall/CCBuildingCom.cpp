#include "ui/mainhall/CCBuildingCom.h"

#include "GameClass.h"

static const GameModule entry("ui.mainhall.CCBuildingCom", &GameClass::ccBuildingCom);
