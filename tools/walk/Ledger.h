#pragma once

#include <cstdint>
#include <map>
#include <utility>

namespace server {
class Player;
}

/// What a player has earned and spent, by what he was at: a row of `GameSystemConfig`, 0 for nothing.
inline int theKind = 0;  // of player: pays nothing, a little, much
inline std::map<int, std::int64_t> theActions;
inline std::map<int, std::int64_t> theBattles;

class Ledger {
 public:
  struct Sum {
    std::int64_t earned = 0;
    std::int64_t spent = 0;

    void add(std::int64_t difference) { (difference > 0 ? earned : spent) += difference; }
  };
  using Sums = std::map<int, Sum>;

  explicit Ledger(const server::Player& player) : player_(player) {}

  /// Whatever he has more or less than the last time comes from this.
  void book(int system);
  /// By currency, a key of `AttrTransConfig`: what has come and gone since the last call.
  Sums closeDay();
  /// by pastime, then type and id
  std::map<int, std::map<std::pair<int, int>, Sum>> things;
  std::map<std::pair<int, int>, std::int64_t> heldThings;
  /// All his days: by currency, then by what he was at.
  const std::map<int, Sums>& total() const { return total_; }

 private:
  const server::Player& player_;
  std::map<int, std::int64_t> held_;  // by currency
  Sums today_;
  std::map<int, Sums> total_;
};
