#include "rules/Refining.h"

#include "config/EquipmentConfig.h"
#include "rules/Rounding.h"

std::vector<Triple> calcRefinedAttrs(int tid, int level) {
  const auto* row = EquipmentConfig.find(tid);
  if (!row) return {};
  std::vector<Triple> added = row->base_attr;
  for (Triple& attribute : added) {
    const auto base = static_cast<std::int64_t>(attribute.amount);
    attribute.amount = static_cast<double>(scaleUp(base, row->per_attr * level));
  }
  return added;
}
