#include "ui/bow/BowDB.h"

#include "GameClass.h"

static const GameModule entry("ui.bow.BowDB", &GameClass::bowDB);
