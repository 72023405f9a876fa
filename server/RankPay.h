#pragma once

#include <cmath>
#include <vector>

#include "server/Letters.h"

namespace server {

/// What a place of a ranking earns comes by letter; those who hold it together share. The table has a row for
/// each bracket of places, which may begin where the one before ends. What it has no words for, the letter
/// says.
template <class Table>
void payRank(const Table& table, std::int64_t rank, const std::vector<Player*>& winners, Letter letter,
             double now) {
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
  for (Player* const winner : winners) deliver(*winner, letter, now);
}

}  // namespace server
