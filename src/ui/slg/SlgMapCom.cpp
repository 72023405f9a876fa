#include "ui/slg/SlgMapCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.slg.SlgMapCom", &GameClass::slgMapCom);
static const SystemEntry worldMap(E_SYSTEM_TYPE::SLG_MAP,
                                  {.open = [](int) { Game->slgMapCom->openSlgMap(); }, .closesOthers = true});
