#include "ui/lingshan/LingShanCom.h"

#include "GameClass.h"

static const GameModule entry("ui.lingshan.LingShanCom", &GameClass::lingshanCom);
