#include "ui/bow/BowCom.h"

#include "GameClass.h"

static const GameModule entry("ui.bow.BowCom", &GameClass::bowCom);
