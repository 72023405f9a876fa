/*
 * Registers the tower's database and ties it to the record in MonsterDupCom.
 */
#include "ui/monsterDup/MonsterDupDB.h"

#include "GameClass.h"
#include "ui/monsterDup/MonsterDupCom.h"

static const GameModule monsterDupDBModule("ui.monsterDup.MonsterDupDB", &GameClass::monsterDupDB);

MonsterDupDB::MonsterDupDB() : TowerDB(MonsterDupCom::tower) {}
