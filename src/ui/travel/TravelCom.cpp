#include "ui/travel/TravelCom.h"

#include "GameClass.h"

static const GameModule entry("ui.travel.TravelCom", &GameClass::travelCom);
