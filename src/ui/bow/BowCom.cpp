#include "ui/bow/BowCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.bow.BowCom", &GameClass::bowCom);
