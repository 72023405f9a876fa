/*
 * Sorts a copy of each row's star cost and leaves the rows themselves in their order.
 */
#include "config/TalismanStarConfig.h"

#include <algorithm>

#include "data/tables/Index.h"

const std::vector<Triple>& TalismanStarConfigTable::star_cost(Key id) const {
  static const Index<Key, std::vector<Triple>> sorted([] {
    return mapRows(TalismanStarConfig, [](const Row& row) {
      std::vector<Triple> cost = row.star_cost;
      std::stable_sort(cost.begin(), cost.end(), [](const Triple& a, const Triple& b) {
        // Descending by kind, then by star: {2, 1} comes before {1, 5}. Equal pairs keep the row's
        // order.
        return std::pair(a.type, a.id) > std::pair(b.type, b.id);
      });
      return cost;
    });
  });
  return sorted[rowOf(id).id];
}
