#include "ui/dungeon/DungeonCom.h"

#include "GameClass.h"

static const GameModule entry("ui.dungeon.DungeonCom", &GameClass::dungeonCom);
