#include "ui/hud/HudCom.h"

#include "GameClass.h"

static const GameModule entry("ui.hud.HudCom", &GameClass::hudCom);
