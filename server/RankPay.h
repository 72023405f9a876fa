#pragma once

#include <cmath>
#include <cstdint>
#include <vector>

#include "server/Letters.h"

namespace server {

class GameServer;

/// What a place of any ranking has earned comes by letter, whose text may name the place as "[1]". Neighbours
/// get none, as nobody would ever clear their boxes.
void pay(GameServer& server, Player& winner, std::int64_t place, Letter letter);

/// The same by a table; those who hold the place together share. The table has a row for each bracket of
/// places, which may begin where the one before ends. What it has no words for, the letter says.
template <class Table>
void payRank(GameServer& server, const Table& table, std::int64_t rank, const std::vector<Player*>& winners,
             Letter letter) {
  for (const auto& row : table.getRows()) {
    if (rank < row.start_rank || rank > row.end_rank) continue;
    letter.gifts = row.award;
    if constexpr (requires { row.content; }) {
      letter.title = row.title;
      letter.content = row.content;
    }
  }
  if (letter.gifts.empty()) return;
  for (Triple& each : letter.gifts) {
    each.amount = std::ceil(each.amount / static_cast<double>(winners.size()));
  }
  for (Player* const winner : winners) pay(server, *winner, rank, letter);
}

}  // namespace server
