#include "ui/equip/EquipDB.h"

#include "GameClass.h"

static const GameModule entry("ui.equip.EquipDB", &GameClass::equipDB);
