#include "ui/monsterDup/MonsterDupCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.monsterDup.MonsterDupCom", &GameClass::monsterDupCom);
