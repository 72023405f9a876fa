#include "ui/travel/TravelDB.h"

#include "GameClass.h"

static const GameModule gameModule("ui.travel.TravelDB", &GameClass::travelDB);
