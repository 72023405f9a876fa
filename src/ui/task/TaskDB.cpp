#include "ui/task/TaskDB.h"

#include "GameClass.h"

static const GameModule entry("ui.task.TaskDB", &GameClass::taskDB);
