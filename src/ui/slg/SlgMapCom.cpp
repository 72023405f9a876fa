#include "ui/slg/SlgMapCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
#include "ui/common/UIManager.h"

static const GameModule gameModule("ui.slg.SlgMapCom", &GameClass::slgMapCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::SLG_MAP,
                                     {.open = [](int) { Game->slgMapCom->openSlgMap(); },
                                      .closesOthers = true});

void SlgMapCom::switchSlgMap() {
  if (Game->uiManager->isOpen("CCslgMapUI")) {
    closeSlgMap();
  } else {
    openSlgMap();
  }
}
