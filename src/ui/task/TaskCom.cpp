#include "ui/task/TaskCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.task.TaskCom", &GameClass::taskCom);
