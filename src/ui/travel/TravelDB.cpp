#include "ui/travel/TravelDB.h"

#include "GameClass.h"

static const GameModule entry("ui.travel.TravelDB", &GameClass::travelDB);
