#include "ui/recharge/RechargeCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.recharge.RechargeCom", &GameClass::rcgCom);
