#include "ui/sevenDay/SevenDayCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.sevenDay.SevenDayCom", &GameClass::sevenDayCom);
