#include "ui/role/PlayerDB.h"

#include "GameClass.h"

static const GameModule entry("ui.role.PlayerDB", &GameClass::playerDB);
