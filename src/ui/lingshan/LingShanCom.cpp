#include "ui/lingshan/LingShanCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.lingshan.LingShanCom", &GameClass::lingshanCom);
