/*
 * Sets up a second tower with the same machinery as MonsterDupCom and its own data: commands,
 * floor table, screens, battle kind and rules text. The entries at the top open its screens and
 * report its red number, and the Tower record tells the general code the rest. What differs
 * between the two towers is a value here, not a branch.
 */
#include "ui/monsterIIDup/MonsterIIDupCom.h"

#include "GameClass.h"
#include "config/MkMonsterDupConfig.h"
#include "data/SystemKind.h"
#include "data/tables/Derived.h"
#include "lib/protocol/Commands.h"
#include "types/DeployType.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/tower/Tower.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/monsterIIDup/MonsterIIDupDB.h"

static const GameModule monsterIIDupComModule("ui.monsterIIDup.MonsterIIDupCom", &GameClass::monsterIIDupCom);
static const SystemEntry monsterIIDupComSystem(
    E_SYSTEM_TYPE::MONSTER_II_DUP, {.open = [](int) { Game->monsterIIDupCom->openMonsterIIDupUI(); },
                                    .waiting = [] { return Game->monsterIIDupDB->getRedNum(); }});
static const ScreenEntry monsterIIDupComEntries[] = {
    {"ui.monsterIIDup.MonsterIIDupUI", "MonsterIIDupUI", [] { Game->monsterIIDupCom->openMonsterIIDupUI(); }},
    {"ui.monsterIIDup.MonsterIIDupWipeOutUI", "MonsterIIDupWipeOutUI",
     [] { Game->monsterIIDupCom->openSweeps(1); }},
};
static const Derived<std::vector<TowerFloor>> floors([] { return listFloors(MkMonsterDupConfig); });

// Its floors come through a function, which puts off reading the derived list until it is asked
// for.
const Tower MonsterIIDupCom::tower{
    .system = E_SYSTEM_TYPE::MONSTER_II_DUP,
    .floors = []() -> const std::vector<TowerFloor>& { return *floors; },
    .state = Cmd::treasure_caves,
    .sweep = Cmd::treasure_caves_sweep,
    .battle = Cmd::treasure_caves_fight,
    .passed = "mk_id",
    .battleKind = E_BATTLE_TYPE::MONSTER_II_DUP,
    .strategyKind = DungeonCom::MonsterTower2,
    .sweepsForSale = 987,
    .screen = "MonsterIIDupUI",
    .sweeping = "MonsterIIDupWipeOutUI",
    .layout = "ui/monsterIIDup/monsterIIDupUI.csb",
    .rules = "monster_II_dup_tips",
    .onClosed = GlobalEvent::ON_MONSTER_II_DUP_VIEW_CLOSE,
};

// Needs the database module to be in place, as Game is asked anew each time.
TowerDB& MonsterIIDupCom::getDB() const { return *Game->monsterIIDupDB; }
