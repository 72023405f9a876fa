#include "ui/bow/BowCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowDB.h"

static const GameModule gameModule("ui.bow.BowCom", &GameClass::bowCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::BOW_LIST, {.openFor = [](int argument) {
                                       Game->bowCom->openBowListUI(argument);
                                     }});

BowCom::BowCom() {
  commands({
      {26021, {applyTo(&GameClass::bowDB), callback()}},
      {26022, {callback()}},
  });
}
