#include "ui/slg/SlgMapCom.h"

#include "GameClass.h"

static const GameModule entry("ui.slg.SlgMapCom", &GameClass::slgMapCom);
