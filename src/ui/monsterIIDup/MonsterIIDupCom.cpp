#include "ui/monsterIIDup/MonsterIIDupCom.h"

#include "GameClass.h"

static const GameModule entry("ui.monsterIIDup.MonsterIIDupCom", &GameClass::monsterIIDupCom);
