#include "ui/monsterIIDup/MonsterIIDupCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.monsterIIDup.MonsterIIDupCom", &GameClass::monsterIIDupCom);
