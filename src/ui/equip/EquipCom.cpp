#include "ui/equip/EquipCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.equip.EquipCom", &GameClass::equipCom);
