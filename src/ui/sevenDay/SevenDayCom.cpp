#include "ui/sevenDay/SevenDayCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.sevenDay.SevenDayCom", &GameClass::sevenDayCom);
static const SystemEntry sevenDays(E_SYSTEM_TYPE::SEVENDAY,
                                   {.open = [](int) { Game->sevenDayCom->openSevenDayUI(); }});
