#pragma once

#include <set>

namespace engine {
class Value;
}

/// How far the player has come with the monsters of the world map.
class SlgKills {
 public:
  /// He meets monsters one level above those that he has beaten; those of treasures always.
  bool checkCanAckMon(int monster) const;
  int getCanAckMaxMonsterLv() const { return level_ + 1; }
  /// Whether it still gives the award of its first defeat.
  bool checkMonCanFirstKill(int monster) const;

 protected:
  void clearKills();
  void readKills(const engine::Value& data);

 private:
  std::set<int> killed_;  // rows of `WorldMonsterConfig`
  int level_ = 0;
};
