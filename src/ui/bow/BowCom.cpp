#include "ui/bow/BowCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.bow.BowCom", &GameClass::bowCom);
static const SystemEntry ranking(E_SYSTEM_TYPE::BOW_LIST,
                                 {.openFor = [](int argument) { Game->bowCom->openBowListUI(argument); }});
