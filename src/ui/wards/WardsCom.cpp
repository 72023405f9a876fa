#include "ui/wards/WardsCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.wards.WardsCom", &GameClass::wardsCom);
static const SystemEntry exchange(E_SYSTEM_TYPE::TAVEN_EXCHANGE,
                                  {.open = [](int) { Game->wardsCom->openExchangeUI(); }});
