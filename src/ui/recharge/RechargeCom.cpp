#include "ui/recharge/RechargeCom.h"

#include "GameClass.h"

static const GameModule entry("ui.recharge.RechargeCom", &GameClass::rcgCom);
