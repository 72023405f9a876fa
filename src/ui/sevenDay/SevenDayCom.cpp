#include "ui/sevenDay/SevenDayCom.h"

#include "GameClass.h"

static const GameModule entry("ui.sevenDay.SevenDayCom", &GameClass::sevenDayCom);
