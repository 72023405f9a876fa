#include "ui/ghostDup/GhostDupCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.ghostDup.GhostDupCom", &GameClass::ghostDupCom);
static const SystemEntry ghostTower(E_SYSTEM_TYPE::GHOST_DUP,
                                    {.open = [](int) { Game->ghostDupCom->openGhostDup(); }});
