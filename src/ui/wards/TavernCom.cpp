#include "ui/wards/TavernCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.wards.TavernCom", &GameClass::tavernCom);
static const SystemEntry tavern(E_SYSTEM_TYPE::WARDS,
                                {.open = [](int page) { Game->tavernCom->openTavernUI(page); },
                                 .closesOthers = true});
