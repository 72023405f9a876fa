#include "ui/guide/operate/OperateExecutor.h"

#include "GameClass.h"

static const GameModule entry("ui.guide.operate.OperateExecutor", &GameClass::opCom);
