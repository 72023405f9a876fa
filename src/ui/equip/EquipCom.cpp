#include "ui/equip/EquipCom.h"

#include "GameClass.h"

static const GameModule entry("ui.equip.EquipCom", &GameClass::equipCom);
