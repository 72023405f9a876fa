#include "ui/monsterDup/MonsterDupCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.monsterDup.MonsterDupCom", &GameClass::monsterDupCom);
static const SystemEntry monsterTower(E_SYSTEM_TYPE::MONSTER_DUP,
                                      {.open = [](int) { Game->monsterDupCom->openMonsterDupUI(); }});
