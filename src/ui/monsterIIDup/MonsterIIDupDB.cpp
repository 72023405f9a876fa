#include "ui/monsterIIDup/MonsterIIDupDB.h"

#include "GameClass.h"
#include "ui/monsterIIDup/MonsterIIDupCom.h"

// Makes the database reachable as Game->monsterIIDupDB, where the tower's getDB() finds it.
static const GameModule monsterIIDupDBModule("ui.monsterIIDup.MonsterIIDupDB", &GameClass::monsterIIDupDB);

MonsterIIDupDB::MonsterIIDupDB() : TowerDB(MonsterIIDupCom::tower) {}
