/*
 * Adds up what the stars of a talisman bring, so that the accessors give totals where the rows
 * hold single steps. Both columns go through the same summing, each into an index of its own.
 */
#include "config/TalismanExAttrConfig.h"

#include <algorithm>

#include "data/tables/Index.h"

namespace {

using Attributes = std::map<std::int64_t, std::vector<Triple>>;

/// Keys are talisman × 1000 + star. A star without an attribute of the star before breaks its sum.
Attributes sumOverStars(std::vector<Triple> TalismanExAttrConfigRow::*column) {
  Attributes sums;
  for (const TalismanExAttrConfigRow& row : TalismanExAttrConfig.getRows()) {
    // Starts with a copy of the star's own additions, so the table's row stays as it is.
    std::vector<Triple>& attributes = sums[row.id] = row.*column;
    // The star before must have been summed already, so a talisman's rows have to come in
    // ascending order. Additions of 5, 3 and 4 become 5, 8 and 12.
    const auto before = sums.find(row.id - 1);
    if (before == sums.end()) continue;
    for (const Triple& held : before->second) {
      const auto same = std::find_if(attributes.begin(), attributes.end(), [&](const Triple& added) {
        return added.type == held.type && added.id == held.id;
      });
      if (same != attributes.end()) same->amount += held.amount;
    }
  }
  return sums;
}

}  // namespace

const std::vector<Triple>& TalismanExAttrConfigTable::ex_attr(Key id) const {
  static const Index<Key, std::vector<Triple>> sums([] { return sumOverStars(&Row::ex_attr); });
  return sums[rowOf(id).id];
}

const std::vector<Triple>& TalismanExAttrConfigTable::ex_attr_percent(Key id) const {
  static const Index<Key, std::vector<Triple>> sums([] { return sumOverStars(&Row::ex_attr_percent); });
  return sums[rowOf(id).id];
}
