/*
 * Splits the limits of every row by type, so that a building level and a type lead straight to
 * them, in row order.
 */
#include "config/SlgBuildLvConfig.h"

#include "data/tables/Index.h"

const std::vector<Triple>& SlgBuildLvConfigTable::limit_param(Key id, int type) const {
  static const Index<std::pair<Key, int>, std::vector<Triple>> groups([] {
    std::map<std::pair<Key, int>, std::vector<Triple>> limits;
    for (const Row& row : SlgBuildLvConfig.getRows()) {
      for (const Triple& limit : row.limit_param) limits[{row.id, limit.type}].push_back(limit);
    }
    return limits;
  });
  // The key takes the id of the row that rowOf gives, not the argument.
  return groups[{rowOf(id).id, type}];
}
