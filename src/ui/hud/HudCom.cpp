#include "ui/hud/HudCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
#include "ui/common/UIer.h"

static const GameModule gameModule("ui.hud.HudCom", &GameClass::hudCom);
static const SystemEntry home(E_SYSTEM_TYPE::HUD,
                              {.open = [](int) { Game->gameSystemCom->openHomeViewWithcloseSlgMapIfExist(); },
                               .closesOthers = true});

void HudCom::hideHud() {
  if (UIer* const hud = getView("HudView")) hud->changeVisible(false);
}
