#pragma once

#include <cmath>
#include <string>
#include <vector>

#include "server/Letters.h"

namespace server {

/// What a place of a ranking earns comes by letter; those who hold it together share. The table has a row for
/// each bracket of places.
template <class Table>
void payRank(const Table& table, std::int64_t rank, const std::vector<Player*>& winners,
             const std::string& sender, double now) {
  for (const auto& row : table.getRows()) {
    if (rank < row.start_rank || rank > row.end_rank) continue;
    std::vector<Triple> part = row.award;
    for (Triple& each : part) each.amount = std::ceil(each.amount / static_cast<double>(winners.size()));
    for (Player* const winner : winners) {
      deliver(*winner, {.title = row.title, .sender = sender, .content = row.content, .gifts = part}, now);
    }
    return;
  }
}

}  // namespace server
