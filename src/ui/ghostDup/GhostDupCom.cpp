#include "ui/ghostDup/GhostDupCom.h"

#include "GameClass.h"

static const GameModule entry("ui.ghostDup.GhostDupCom", &GameClass::ghostDupCom);
