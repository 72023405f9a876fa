#include "ui/tool/ToolCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolDB.h"

static const GameModule gameModule("ui.tool.toolCom", &GameClass::toolCom);
static const SystemEntry bag(E_SYSTEM_TYPE::TOOL,
                             {
                                 .open = [](int page) { Game->toolCom->openToolUI(page); },
                                 .waiting = [] { return Game->toolDB->getToolRedNum(); },
                                 .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE}});

ToolCom::ToolCom() {
  commands({{13000, {applyTo(&GameClass::toolDB), callback()}}});
  pushes({{13004, {applyTo(&GameClass::toolDB), applyTo(&GameClass::equipDB)}}});
}
