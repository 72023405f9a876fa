#include "ui/monsterIIDup/MonsterIIDupCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.monsterIIDup.MonsterIIDupCom", &GameClass::monsterIIDupCom);
static const SystemEntry monsterTower(E_SYSTEM_TYPE::MONSTER_II_DUP,
                                      {.open = [](int) { Game->monsterIIDupCom->openMonsterIIDupUI(); }});
