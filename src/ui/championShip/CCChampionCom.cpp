#include "ui/championShip/CCChampionCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.championShip.CCChampionCom", &GameClass::championCom);
