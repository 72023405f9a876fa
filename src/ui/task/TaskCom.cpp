#include "ui/task/TaskCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.task.TaskCom", &GameClass::taskCom);
static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::TASK,
     {.open = [](int page) { Game->taskCom->openTaskView(page); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::DAOHANGTASK, {.open = [](int) { Game->taskCom->openTaskView(); }}},
    {E_SYSTEM_TYPE::TASK_CORE, {.open = [](int) { Game->taskCom->openTaskCoreView(); }}},
    {E_SYSTEM_TYPE::SLG_AWARD_BOX, {.open = [](int) { Game->taskCom->openTaskView(4); }}},
};
