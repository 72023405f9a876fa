/*
 * Checks AStarSearch::calcPath on a 5 by 5 grid whose cells count from 1. Paths run from goal to
 * start, both included, so equal ends give the cell twice; a blocked goal can still be entered.
 */
#include <gmock/gmock.h>

#include "ui/common/AStar.h"

namespace {

using Cell = AStarSearch::Cell;
using Path = std::vector<Cell>;

TEST(AStarTest, FindsTheWay) {
  // The wall leaves (3, 5) open as the way round. closed shuts the whole column: the path is then
  // empty, or with nearest leads to the closest cell within reach.
  const Path wall{{3, 1}, {3, 2}, {3, 3}, {3, 4}};
  const Path closed{{3, 1}, {3, 2}, {3, 3}, {3, 4}, {3, 5}};
  struct Case {
    const char* name;
    Cell start, goal;
    Path blocked;
    bool nearest;
    Path path;
  };
  for (const auto& [name, start, goal, blocked, nearest, path] : std::vector<Case>{
           {"straight", {1, 1}, {4, 1}, {}, false, {{4, 1}, {3, 1}, {2, 1}, {1, 1}}},
           {"diagonal", {1, 1}, {5, 5}, {}, false, {{5, 5}, {4, 4}, {3, 3}, {2, 2}, {1, 1}}},
           {"already there", {1, 1}, {1, 1}, {}, false, {{1, 1}, {1, 1}}},
           {"a blocked neighbour", {1, 1}, {2, 2}, {{2, 2}}, false, {{2, 2}, {1, 1}}},
           {"round a wall", {1, 3}, {5, 3}, wall, false, {{5, 3}, {4, 4}, {3, 5}, {2, 4}, {1, 3}}},
           {"shut off", {1, 3}, {5, 3}, closed, false, {}},
           {"as near as can be", {1, 3}, {5, 3}, closed, true, {{2, 3}, {1, 3}}},
           {"nothing nearer", {2, 3}, {5, 3}, closed, true, {}},
           {"between two corners", {1, 1}, {3, 3}, {{2, 1}, {1, 2}}, false, {{3, 3}, {2, 2}, {1, 1}}},
       }) {
    EXPECT_EQ(AStarSearch::calcPath(5, 5, start, goal, blocked, nearest), path) << name;
  }
}

}  // namespace
