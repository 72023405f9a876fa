#pragma once

#include <vector>

/// Finds ways over a grid on which some cells are blocked, in eight directions.
class AStarSearch {
 public:
  struct Cell {
    int x = 1;
    int y = 1;
    auto operator<=>(const Cell&) const = default;
  };

  /// From the goal back to the start, both included; empty when there is no way. Cells count from 1. With
  /// `nearest` a goal out of reach is replaced by the cell nearest to it.
  static std::vector<Cell> calcPath(int width, int height, Cell start, Cell goal,
                                    const std::vector<Cell>& blocked = {}, bool nearest = false);
};
