#pragma once

#include "ui/common/tower/TowerCom.h"

/// The treasure caves, the second tower. They pay for talismans.
class MonsterIIDupCom : public TowerCom {
 public:
  static const Tower tower;

  MonsterIIDupCom() : TowerCom(tower) {}
  TowerDB& getDB() const override;

  void reqToGetMonsterIIDupData(const engine::Callback& done = {}) { reqState(done); }
  void reqToMonsterIIDupBattle(int floor, const engine::Value::List& helpers) { reqBattle(floor, helpers); }
  void openMonsterIIDupUI() { openTower(); }
};
