#include "ui/travel/TravelCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.travel.TravelCom", &GameClass::travelCom);
