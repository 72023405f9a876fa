/*
 * Turns each row of the table into a tier of tree 1, of tree 2 or of both.
 */
#include "config/SlgTechTreeConfig.h"

#include "data/tables/Derived.h"

const std::vector<std::vector<TechCell>>& SlgTechTreeConfigTable::TechTypeList(int tree) const {
  static const Index<int, std::vector<std::vector<TechCell>>> trees([] {
    std::map<int, std::vector<std::vector<TechCell>>> made;
    for (const Row& row : SlgTechTreeConfig.getRows()) {
      for (const auto& [number, cells] : {std::pair(1, &row.tech_lv_id1), std::pair(2, &row.tech_lv_id2)}) {
        // A row with nothing for this tree adds no tier, so a tier's index can differ from its
        // row's.
        if (cells->empty()) continue;
        std::vector<TechCell>& tier = made[number].emplace_back();
        // The triple's fields are reused: {12, 1, 5} is technology 12 from level 1 to 5.
        for (const Triple& cell : *cells) tier.push_back({cell.type, cell.id, static_cast<int>(cell.amount)});
      }
    }
    return made;
  });
  return trees[tree];
}
