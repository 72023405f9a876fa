#include "config/SlgTechTreeConfig.h"

#include "data/tables/Derived.h"

const std::vector<std::vector<TechCell>>& SlgTechTreeConfigTable::TechTypeList(int tree) const {
  static const Index<int, std::vector<std::vector<TechCell>>> trees([] {
    std::map<int, std::vector<std::vector<TechCell>>> made;
    for (const Row& row : SlgTechTreeConfig.getRows()) {
      for (const auto& [number, cells] : {std::pair(1, &row.tech_lv_id1), std::pair(2, &row.tech_lv_id2)}) {
        if (cells->size() == 0) continue;
        std::vector<TechCell>& tier = made[number].emplace_back();
        for (const engine::Value& cell : cells->items()) {
          tier.push_back({.id = static_cast<int>(cell[0].toInt()),
                          .from = static_cast<int>(cell[1].toInt()),
                          .to = static_cast<int>(cell[2].toInt())});
        }
      }
    }
    return made;
  });
  return trees[tree];
}
