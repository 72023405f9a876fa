#include "ui/tool/ToolCom.h"

#include "GameClass.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolDB.h"

static const GameModule gameModule("ui.tool.toolCom", &GameClass::toolCom);

ToolCom::ToolCom() {
  commands({{13000, {applyTo(&GameClass::toolDB), callback()}}});
  pushes({{13004, {applyTo(&GameClass::toolDB), applyTo(&GameClass::equipDB)}}});
}
