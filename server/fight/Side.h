#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "server/fight/BuffRule.h"
#include "server/fight/Lineup.h"

namespace server {

/// One side while a fight lasts.
class Side {
 public:
  static constexpr int kFullFury = 100;
  static constexpr int kShield = 13;  // a buff that absorbs damage

  Side(SideEnum::Type side, const Lineup& fighters);

  const SideEnum::Type number;
  const Lineup& lineup;
  const std::int64_t usualHp;  // buffs heal and hurt by shares of it
  const std::int64_t maxHp;
  std::int64_t hp;
  std::int64_t shield = 0;  // what it can still absorb
  int fury = 0;             // the talismans act when it is full
  int round = 0;            // of the fight

  struct Buff {
    int left = 0;         // the rounds or turns that it still lasts
    double strength = 1;  // of what its rule says
  };
  std::map<int, Buff> buffs;

  bool isAlive() const { return hp > 0; }
  double share() const { return static_cast<double>(hp) / static_cast<double>(maxHp); }
  /// Adds to the HP, or takes from them but for the last few, and gives by how much they have changed.
  std::int64_t change(double amount, std::int64_t least = 0);
  void gainFury(int amount);
  /// Of one that it already has, it keeps the greater strength and the longer time.
  BuffOp::Type give(int buff, Buff state);
  void drop(int buff);
  /// The rules of all buffs together.
  template <class T>
  double total(T BuffRule::*share) const {
    double sum = 0;
    for (const auto& [buff, state] : buffs) sum += ruleOf(buff).*share * state.strength;
    return sum;
  }
  /// Those that skills have given it, and can take away: the ones that help, or the others.
  std::vector<int> listBuffs(bool areGood) const;

  /// What a usual attack takes, before chance and buffs.
  double blow() const;
  /// How strong a fighter is beside the others: 1 on average.
  double shareOf(const Lineup::Fighter& fighter) const;
  int initiative() const;

  /// Those who act, one after another.
  struct Turn {
    const Lineup::Fighter& fighter;
    int skill;
  };
  Turn nextTurn();
  /// Whoever has this turn hasn't used his skill before. A chief has several, one after another.
  bool isFirstTime() const;

 private:
  std::size_t turns_ = 0;
};

}  // namespace server
