#include "ui/ghostDup/GhostDupCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.ghostDup.GhostDupCom", &GameClass::ghostDupCom);
