#include "ui/smelt/SmeltCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.smelt.SmeltCom", &GameClass::smeltCom);
static const SystemEntry furnace(E_SYSTEM_TYPE::FURNACE,
                                 {.open = [](int) { Game->smeltCom->openSmeltView(); }});
