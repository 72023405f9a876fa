#include "ui/roleCreator/RcCom.h"

#include "GameClass.h"

static const GameModule entry("ui.roleCreator.RcCom", &GameClass::rcCom);
