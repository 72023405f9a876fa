#include "ui/theme/ThemeCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.theme.ThemeCom", &GameClass::themeCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::POMELI_BUBBLE,
                                     {.open = [](int) { Game->themeCom->openBubbleView(); },
                                      .waiting = [] { return Game->themeCom->getBubbleNum(); },
                                      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE}});
