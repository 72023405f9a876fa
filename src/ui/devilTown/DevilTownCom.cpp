#include "ui/devilTown/DevilTownCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.devilTown.DevilTownCom", &GameClass::dvTownCom);
