#include "ui/talisman/TalismanDB.h"

#include "GameClass.h"

static const GameModule entry("ui.talisman.TalismanDB", &GameClass::talismanDB);
