#include "ui/bow/BowDB.h"

#include "GameClass.h"

static const GameModule gameModule("ui.bow.BowDB", &GameClass::bowDB);
