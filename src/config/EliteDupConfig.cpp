/*
 * Hides the base table's id order behind one sorted by dup_limit, highest first; equal limits keep
 * their base order.
 */
#include "config/EliteDupConfig.h"

#include <algorithm>

#include "data/tables/Derived.h"

const std::vector<std::int64_t>& EliteDupConfigTable::getIds() const {
  static const Derived<std::vector<Key>> ids([] {
    // The base has to be named: plain getIds() would call this very function again.
    std::vector<Key> sorted = EliteDupConfig.EliteDupConfigBase::getIds();
    std::stable_sort(sorted.begin(), sorted.end(), [](Key a, Key b) {
      return EliteDupConfig.find(a)->dup_limit > EliteDupConfig.find(b)->dup_limit;
    });
    return sorted;
  });
  return *ids;
}
