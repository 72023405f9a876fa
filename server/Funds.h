#pragma once

#include <cstdint>
#include <set>

#include "server/Kept.h"

namespace server {

class GameServer;

constexpr std::int64_t kInvestmentProduct = 998;
constexpr std::int64_t kFundProduct = 999;

/// What a player has paid in, to be given back bit by bit.
struct Funds {
  bool hasGrowthFund = false;
  std::int64_t investedOn = 0;  // the day; 0 while he hasn't
  std::set<int> taken;          // the days whose reward he has taken
  int round = 1;

  /// Each is sold once, an investment until it has been given back.
  bool holds(std::int64_t product) const {
    return (product == kFundProduct && hasGrowthFund) || (product == kInvestmentProduct && investedOn != 0);
  }
};
KEPT(Funds, hasGrowthFund, investedOn, taken, round)

/// How many players have the growth fund. With those whom nobody ever meets they become more each day.
std::int64_t countFundBuyers(GameServer& server);

}  // namespace server
