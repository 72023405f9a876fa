#include "ui/guide/operate/OperateExecutor.h"

#include "GameClass.h"

static const GameModule gameModule("ui.guide.operate.OperateExecutor", &GameClass::opCom);
