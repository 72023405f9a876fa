#include "ui/devilTown/DevilTownCom.h"

#include "GameClass.h"

static const GameModule entry("ui.devilTown.DevilTownCom", &GameClass::dvTownCom);
