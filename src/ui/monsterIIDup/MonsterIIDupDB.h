/*
 * Declares the tower database that is bound to MonsterIIDupCom's record.
 */
#pragma once

#include "ui/common/tower/TowerDB.h"

class MonsterIIDupDB : public TowerDB {
 public:
  MonsterIIDupDB();
};
