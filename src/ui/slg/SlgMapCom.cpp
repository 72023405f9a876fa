#include "ui/slg/SlgMapCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.slg.SlgMapCom", &GameClass::slgMapCom);
