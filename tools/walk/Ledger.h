#pragma once

#include <cstdint>
#include <map>

namespace server {
class Player;
}

/// What a player has earned and spent, by what he was at: a row of `GameSystemConfig`, 0 for nothing.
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
  /// All his days: by currency, then by what he was at.
  const std::map<int, Sums>& total() const { return total_; }

 private:
  const server::Player& player_;
  std::map<int, std::int64_t> held_;  // by currency
  Sums today_;
  std::map<int, Sums> total_;
};
