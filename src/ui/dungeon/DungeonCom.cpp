#include "ui/dungeon/DungeonCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.dungeon.DungeonCom", &GameClass::dungeonCom);
