#pragma once

#include "ui/common/tower/TowerCom.h"

/// The ancient tower, where monsters are locked up. It pays for equipment.
class MonsterDupCom : public TowerCom {
 public:
  static const Tower tower;

  MonsterDupCom() : TowerCom(tower) {}
  TowerDB& getDB() const override;

  void reqToGetMonsterDupData(const engine::Callback& done = {}) { reqState(done); }
  void reqToMonsterDupBattle(int floor, const engine::Value::List& helpers) { reqBattle(floor, helpers); }
  void openMonsterDupUI() { openTower(); }
};
