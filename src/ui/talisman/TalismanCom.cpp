#include "ui/talisman/TalismanCom.h"

#include "GameClass.h"

static const GameModule entry("ui.talisman.TalismanCom", &GameClass::talismanCom);
