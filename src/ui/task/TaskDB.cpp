#include "ui/task/TaskDB.h"

#include "GameClass.h"

static const GameModule gameModule("ui.task.TaskDB", &GameClass::taskDB);
