/*
 * Describes one tower as data and hooks it into the game. The general tower code works from the
 * Tower record below, which names the commands, floors, screens and texts, while the entries above
 * it open the screens and report the red number. Behaviour shared with other towers therefore
 * doesn't belong here.
 */
#include "ui/monsterDup/MonsterDupCom.h"

#include "GameClass.h"
#include "config/TsMonsterDupConfig.h"
#include "data/SystemKind.h"
#include "data/tables/Derived.h"
#include "lib/protocol/Commands.h"
#include "types/DeployType.h"
#include "types/GlobalEvent.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/tower/Tower.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/monsterDup/MonsterDupDB.h"

static const GameModule monsterDupComModule("ui.monsterDup.MonsterDupCom", &GameClass::monsterDupCom);
static const SystemEntry monsterDupComSystem(E_SYSTEM_TYPE::MONSTER_DUP,
                                             {.open = [](int) { Game->monsterDupCom->openMonsterDupUI(); },
                                              .waiting = [] { return Game->monsterDupDB->getRedNum(); }});
static const ScreenEntry monsterDupComEntries[] = {
    {"ui.monsterDup.MonsterDupUI", "MonsterDupUI", [] { Game->monsterDupCom->openMonsterDupUI(); }},
    {"ui.monsterDup.MonsterDupWipeOutUI", "MonsterDupWipeOutUI", [] { Game->monsterDupCom->openSweeps(1); }},
};
static const Derived<std::vector<TowerFloor>> floors([] { return listFloors(TsMonsterDupConfig); });

// The floors are handed over as a function, so that the list is looked up when someone asks and
// not while this record is being set up.
const Tower MonsterDupCom::tower{
    .system = E_SYSTEM_TYPE::MONSTER_DUP,
    .floors = []() -> const std::vector<TowerFloor>& { return *floors; },
    .state = Cmd::ancient_tower,
    .sweep = Cmd::ancient_tower_sweep,
    .battle = Cmd::ancient_tower_fight,
    .passed = "ts_id",
    .battleKind = E_BATTLE_TYPE::MONSTER_DUP,
    .strategyKind = DungeonCom::MonsterTower,
    .sweepsForSale = 988,
    .screen = "MonsterDupUI",
    .sweeping = "MonsterDupWipeOutUI",
    .layout = "ui/monsterDup/monsterDupUI.csb",
    .rules = "monster_dup_tips",
    .onClosed = GlobalEvent::ON_MONSTER_DUP_VIEW_CLOSE,
};

// Looked up through Game at each call, so the database must be registered before the first use.
TowerDB& MonsterDupCom::getDB() const { return *Game->monsterDupDB; }
