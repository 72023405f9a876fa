/*
 * Declares the tower database that is bound to MonsterDupCom's record.
 */
#pragma once

#include "ui/common/tower/TowerDB.h"

class MonsterDupDB : public TowerDB {
 public:
  MonsterDupDB();
};
