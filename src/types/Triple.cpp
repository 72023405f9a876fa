/*
 * Reads rewards and costs from server or configuration values into triples, and sums them up. The
 * readers keep every entry in its order, even repeated ones; only addTriples merges.
 */
#include "types/Triple.h"

#include <algorithm>

// The one instantiation that the header's extern declaration relies on; without it the program may
// not link.
template class std::vector<Triple>;

void addTriples(std::vector<Triple>& total, const std::vector<Triple>& more) {
  for (const Triple& one : more) {
    // Level plays no part in the match, so the entry that came first keeps its own. {7, 10001, 2}
    // and {7, 10001, 3} become {7, 10001, 5}.
    const auto same = std::ranges::find_if(
        total, [&](const Triple& known) { return known.type == one.type && known.id == one.id; });
    if (same == total.end()) {
      total.push_back(one);
    } else {
      same->amount += one.amount;
    }
  }
}

Triple tripleOf(const engine::Value& list) {
  return {.type = list[0].toInt<int>(),
          .id = list[1].toInt<int>(),
          .amount = list[2].toReal(1),
          .level = list[3].toInt<int>()};
}

std::vector<Triple> triplesOf(const engine::Value& lists) {
  std::vector<Triple> triples;
  triples.reserve(lists.size());
  for (const engine::Value& list : lists.items()) triples.push_back(tripleOf(list));
  return triples;
}

std::vector<Triple> gainsOf(const engine::Value& records) {
  std::vector<Triple> gains;
  gains.reserve(records.size());
  for (const engine::Value& record : records.items()) {
    gains.push_back({.type = record["type"].toInt<int>(),
                     .id = record["tid"].toInt<int>(),
                     .amount = record["num"].toReal()});
  }
  return gains;
}
