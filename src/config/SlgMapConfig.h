#pragma once

#include "config/SlgMapConfigBase.h"

/// The templates that the world map is made of, cell by cell: 40 to a side, each of 10 × 10 tiles.
class SlgMapConfigTable : public SlgMapConfigBase {
 public:
  static constexpr int kCells = 40;
  /// The template of a cell, x and y counting from 1; 0 when there is none.
  int grid(int x, int y) const;
};

extern SlgMapConfigTable SlgMapConfig;
