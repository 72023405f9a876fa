#include "ui/slg/SlgBaseCom.h"

#include "GameClass.h"

static const GameModule entry("ui.slg.SlgBaseCom", &GameClass::slgCom);
