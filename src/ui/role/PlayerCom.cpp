#include "ui/role/PlayerCom.h"

#include "GameClass.h"

static const GameModule entry("ui.role.PlayerCom", &GameClass::playerCom);
