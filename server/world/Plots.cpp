/*
 * Turns the things on the map into a short form for keeping, and back. Going out, whatever still
 * equals a fresh thing of its kind shrinks to a tile and a kind, and the rest is written whole.
 * Coming in, a thing finds its block again from its tile, and kinds without a row are dropped.
 */
#include "server/world/Plots.h"

#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "types/SlgType.h"

namespace server {

std::int64_t stockOf(int mine) {
  // The product is cut to a whole number: a speed of 1.3 gives 5.2, so 5.
  constexpr double kHours = 4;
  return static_cast<std::int64_t>(WorldMineConfig.base_speed(mine)[2].toReal() * kHours);
}

Plots::Plots(const Short& kept) {
  const auto plotOf = [this](int tile) -> Plot& { return all[converGridKeyToBigGrid(tile)]; };
  const auto putMine = [&](int tile, const Mine& mine) {
    if (WorldMineConfig.find(mine.npc)) plotOf(tile).mines[tile] = mine;
  };
  const auto putMonster = [&](int tile, const Monster& monster) {
    if (WorldMonsterConfig.find(monster.npc)) plotOf(tile).monsters[tile] = monster;
  };
  const auto& [blocks, newMines, newMonsters, mines, monsters] = kept;
  // Blocks with nothing on them get their empty plot here, as no tile would bring them back.
  for (const int block : blocks) all[block];
  // Pairs are read from their second half, so an empty list or an odd last entry is passed over.
  for (std::size_t i = 1; i < newMines.size(); i += 2) {
    putMine(newMines[i - 1], {newMines[i], stockOf(newMines[i])});
  }
  for (std::size_t i = 1; i < newMonsters.size(); i += 2) putMonster(newMonsters[i - 1], {newMonsters[i]});
  for (const auto& [tile, mine] : mines) putMine(tile, mine);
  for (const auto& [tile, monster] : monsters) putMonster(tile, monster);
}

Plots::Short Plots::shorten() const {
  Short kept;
  for (const auto& [block, plot] : all) {
    kept.blocks.push_back(block);
    for (const auto& [tile, mine] : plot.mines) {
      // One unit gathered or an end set is enough for the whole record.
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
