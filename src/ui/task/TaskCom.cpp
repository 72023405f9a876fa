#include "ui/task/TaskCom.h"

#include "GameClass.h"

static const GameModule entry("ui.task.TaskCom", &GameClass::taskCom);
