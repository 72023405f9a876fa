#include "ui/slg/SlgBaseCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.slg.SlgBaseCom", &GameClass::slgCom);
static const SystemEntry caves[] = {
    {E_SYSTEM_TYPE::SLG_CAVE_MAIN, {.open = [](int page) { Game->slgCom->openContestMainUi(page); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_1, {.open = [](int) { Game->slgCom->openContestMainUi(1); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_2, {.open = [](int) { Game->slgCom->openContestMainUi(2); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_3, {.open = [](int) { Game->slgCom->openContestMainUi(3); }}},
    {E_SYSTEM_TYPE::SLG_CAVE_CITY_4, {.open = [](int) { Game->slgCom->openContestMainUi(4); }}},
};
