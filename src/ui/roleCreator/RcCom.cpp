#include "ui/roleCreator/RcCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.roleCreator.RcCom", &GameClass::rcCom);
