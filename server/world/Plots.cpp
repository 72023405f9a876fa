#include "server/world/Plots.h"

#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "types/SlgType.h"

namespace server {

std::int64_t stockOf(int mine) {
  constexpr double kHours = 4;
  return static_cast<std::int64_t>(WorldMineConfig.base_speed(mine)[2].toReal() * kHours);
}

Plots::Plots(const Short& kept) {
  const auto plotOf = [this](int tile) -> Plot& { return all[converGridKeyToBigGrid(tile)]; };
  for (const int block : kept.blocks) all[block];
  for (std::size_t i = 1; i < kept.newMines.size(); i += 2) {
    const int npc = kept.newMines[i];
    if (WorldMineConfig.find(npc))
      plotOf(kept.newMines[i - 1]).mines[kept.newMines[i - 1]] = {npc, stockOf(npc)};
  }
  for (std::size_t i = 1; i < kept.newMonsters.size(); i += 2) {
    const int npc = kept.newMonsters[i];
    if (WorldMonsterConfig.find(npc))
      plotOf(kept.newMonsters[i - 1]).monsters[kept.newMonsters[i - 1]] = {npc};
  }
  for (const auto& [tile, mine] : kept.mines) {
    if (WorldMineConfig.find(mine.npc)) plotOf(tile).mines[tile] = mine;
  }
  for (const auto& [tile, monster] : kept.monsters) {
    if (WorldMonsterConfig.find(monster.npc)) plotOf(tile).monsters[tile] = monster;
  }
}

Plots::Short Plots::shorten() const {
  Short kept;
  for (const auto& [block, plot] : all) {
    kept.blocks.push_back(block);
    for (const auto& [tile, mine] : plot.mines) {
      if (mine == Mine{mine.npc, stockOf(mine.npc)}) {
        kept.newMines.insert(kept.newMines.end(), {tile, mine.npc});
      } else {
        kept.mines[tile] = mine;
      }
    }
    for (const auto& [tile, monster] : plot.monsters) {
      if (monster == Monster{monster.npc}) {
        kept.newMonsters.insert(kept.newMonsters.end(), {tile, monster.npc});
      } else {
        kept.monsters[tile] = monster;
      }
    }
  }
  return kept;
}

}  // namespace server
