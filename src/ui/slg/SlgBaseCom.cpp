#include "ui/slg/SlgBaseCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.slg.SlgBaseCom", &GameClass::slgCom);
