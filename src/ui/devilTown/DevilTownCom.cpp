#include "ui/devilTown/DevilTownCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
#include "ui/common/UIManager.h"

static const GameModule gameModule("ui.devilTown.DevilTownCom", &GameClass::dvTownCom);
static const SystemEntry devilTown(E_SYSTEM_TYPE::DEVIL_TOWN, {.open = [](int) {
                                     if (!Game->gameSystemCom->checkSystemOpenAndTips(
                                             E_SYSTEM_TYPE::DEVIL_TOWN))
                                       return;
                                     Game->uiManager->closeAllView();
                                     Game->dvTownCom->openDevilTownView();
                                   }});
