#include "ui/monsterDup/MonsterDupCom.h"

#include "GameClass.h"

static const GameModule entry("ui.monsterDup.MonsterDupCom", &GameClass::monsterDupCom);
