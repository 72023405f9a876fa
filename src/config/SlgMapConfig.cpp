/*
 * Reads the world map's templates from a table whose rows are y and whose 40 columns are x.
 */
#include "config/SlgMapConfig.h"

int SlgMapConfigTable::grid(int x, int y) const {
  // The order matters: place 0 holds the column for x = 1, place 39 that for x = 40. A column left
  // out would shift the ones after it.
  static constexpr std::int64_t Row::*kColumns[kCells] = {
      &Row::gridX1,  &Row::gridX2,  &Row::gridX3,  &Row::gridX4,  &Row::gridX5,  &Row::gridX6,  &Row::gridX7,
      &Row::gridX8,  &Row::gridX9,  &Row::gridX10, &Row::gridX11, &Row::gridX12, &Row::gridX13, &Row::gridX14,
      &Row::gridX15, &Row::gridX16, &Row::gridX17, &Row::gridX18, &Row::gridX19, &Row::gridX20, &Row::gridX21,
      &Row::gridX22, &Row::gridX23, &Row::gridX24, &Row::gridX25, &Row::gridX26, &Row::gridX27, &Row::gridX28,
      &Row::gridX29, &Row::gridX30, &Row::gridX31, &Row::gridX32, &Row::gridX33, &Row::gridX34, &Row::gridX35,
      &Row::gridX36, &Row::gridX37, &Row::gridX38, &Row::gridX39, &Row::gridX40,
  };
  const Row* row = find(y);
  // The range is checked before the array is touched.
  return row && x >= 1 && x <= kCells ? static_cast<int>(row->*kColumns[x - 1]) : 0;
}
