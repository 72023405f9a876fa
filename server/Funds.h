#pragma once

#include <cstdint>
#include <set>

namespace server {

class GameServer;

/// What a player has paid in, to be given back bit by bit.
struct Funds {
  bool hasGrowthFund = false;
  std::int64_t investedOn = 0;  // the day; 0 while he hasn't
  std::set<int> taken;          // the days whose reward he has taken
  int round = 1;
};

/// How many players have the growth fund, those without a client included.
std::int64_t countFundBuyers(GameServer& server);

}  // namespace server
