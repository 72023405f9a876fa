#pragma once

#include <string>

#include "Module.h"

namespace engine {
class Value;
}
struct Tower;
struct TowerFloor;

/// Who waits on a floor.
struct TowerMonster {
  int dup_id = 0;  // the stage
  std::string name;
  std::string spine_ani;  // the path of its skeleton
  int restrain_id = 0;    // how its race resonates, a key of `BattleRestrainConfig`
};

/// How far the player has come in a tower. Floors count from 1.
class TowerDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  /// The last floor passed, 0 for none.
  int getPassDupID() const { return passed_; }
  /// The next one to fight; the highest one stays when it has been passed.
  int getCurDupId() const;
  int getMaxDupId() const;
  bool isPassed(int floor) const { return floor <= passed_; }
  int getSweepTimes() const { return sweeps_; }
  /// The sweeps left, while the tower is open.
  int getRedNum() const;

  const TowerFloor& getFloor(int floor) const;
  /// Without a floor, on the one to fight.
  TowerMonster getCurMonsterData(int floor = 0) const;

 protected:
  explicit TowerDB(const Tower& tower) : tower_(tower) {}

 private:
  const Tower& tower_;
  int passed_ = 0;
  int sweeps_ = 0;
};
