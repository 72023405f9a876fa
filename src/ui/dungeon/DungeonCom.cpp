#include "ui/dungeon/DungeonCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
#include "ui/common/UIManager.h"
#include "ui/role/PlayerDB.h"

static const GameModule gameModule("ui.dungeon.DungeonCom", &GameClass::dungeonCom);

/// A dungeon screen that is open comes to the top.
static void openDungeons(int) {
  if (Game->uiManager->closeTopViewUntilViewShow("CCDupView")) return;
  Game->dungeonCom->openDungeonView();
}

static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::DUP, {.open = openDungeons}},
    {E_SYSTEM_TYPE::DUP_HARD,
     {.openFor = [](int stage) { Game->dungeonCom->openDungeonView(DungeonCom::Hard, stage); },
      .closesOthers = true}},
    {E_SYSTEM_TYPE::MANUAL, {.open = [](int) { Game->dungeonCom->openPowerManualView(); }}},
    {E_SYSTEM_TYPE::POWER_MANUAL, {.open = [](int page) { Game->dungeonCom->openPowerManualView(page); }}},
};

int DungeonCom::getMaxPassDupId() const {
  return static_cast<int>(Game->playerDB->getRoleAttrByType(E_ROLE_ATTR::DUP_PROCESS));
}
