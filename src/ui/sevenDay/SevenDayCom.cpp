#include "ui/sevenDay/SevenDayCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.sevenDay.SevenDayCom", &GameClass::sevenDayCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::SEVENDAY,
                                     {.open = [](int) { Game->sevenDayCom->openSevenDayUI(); },
                                      .waiting = [] { return Game->sevenDayCom->checkSevenDayRed() ? 1 : 0; },
                                      .waitingChangesOn = {GlobalEvent::ON_SEVEN_DAY_CLOSE,
                                                           GlobalEvent::ON_SEVEN_REFRESH}});
