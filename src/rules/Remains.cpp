/*
 * Lists what comes back when equipment or a talisman is taken apart: a basic yield, and on top of
 * it the return for its levels, merged in through addTriples.
 */
#include "rules/Remains.h"

#include "config/BaseTalismanConfig.h"
#include "config/EquipmentConfig.h"
#include "config/EquipmentLvConfig.h"
#include "config/TalismanStrengthenConfig.h"
#include "types/RowKey.h"
#include "types/Tools.h"

std::vector<Triple> remainsOfEquipment(int tid, int level) {
  std::vector<Triple> remains = EquipmentConfig.decom_value(tid);
  const auto* refined = EquipmentLvConfig.find(rowKey(EquipmentConfig.pos(tid), 1000, level));
  if (refined) addTriples(remains, refined->refine_return);
  return remains;
}

std::vector<Triple> remainsOfTalisman(int tid, int star, int level) {
  const auto* row = BaseTalismanConfig.find(tid);
  if (!row) return {};
  std::vector<Triple> remains;
  // A star of 0 wraps round to a huge index, which the bounds check below then rejects.
  const auto step = static_cast<std::size_t>(star) - 1;
  if (row->decom_type.size() == 2 && step < row->decom_value.size()) {
    // The type column holds the kind and id of the item, the value column one amount for each
    // star.
    remains.push_back({static_cast<int>(row->decom_type[0]), static_cast<int>(row->decom_type[1]),
                       static_cast<double>(row->decom_value[step])});
  }
  const auto dust = TalismanStrengthenConfig.streng_cost(static_cast<int>(row->quality),
                                                         static_cast<int>(row->is_master), level - 1);
  // Without any cost no entry is added, so the list has no zero amounts.
  if (dust > 0) addTriples(remains, {tools(BaseTalismanConfigTable::LevelUpItemId, dust)});
  return remains;
}
