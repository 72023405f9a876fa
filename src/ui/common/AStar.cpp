/*
 * Searches a grid outwards from the start, taking the most promising open cell first, until the
 * goal is reached or nothing is open. Each reached cell remembers the one it was reached from, and
 * the path is read back along these links, which is why it runs from goal to start.
 */
#include "ui/common/AStar.h"

#include <map>
#include <optional>
#include <set>

namespace {

using Cell = AStarSearch::Cell;

struct Step {
  int x, y;
  double cost;
};
constexpr Step kSteps[] = {{1, 0, 1},   {0, 1, 1},     {-1, 0, 1},   {0, -1, 1},
                           {1, 1, 1.5}, {-1, -1, 1.5}, {1, -1, 1.5}, {-1, 1, 1.5}};

struct Reached {
  double cost;
  Cell from;
};

int squaredDistance(Cell a, Cell b) { return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y); }

}  // namespace

std::vector<Cell> AStarSearch::calcPath(int width, int height, Cell start, Cell goal,
                                        const std::vector<Cell>& blocked, bool nearest) {
  // Squared distances 1 and 2 are a straight and a diagonal neighbour, so no search is needed;
  // `blocked` isn't consulted here.
  if (squaredDistance(start, goal) < 3) return {goal, start};

  std::map<Cell, Reached> reached{{start, {0, start}}};
  std::set<Cell> visited(blocked.begin(), blocked.end());
  visited.insert(start);
  // By squared cost and distance left; among equals the first to come is the first to go.
  std::multimap<double, Cell> open{{0, start}};
  Cell best = start;
  while (!open.empty() && !reached.contains(goal)) {
    const Cell cell = open.begin()->second;
    open.erase(open.begin());
    for (const Step& step : kSteps) {
      const Cell next{cell.x + step.x, cell.y + step.y};
      const bool isInside = next.x >= 1 && next.x <= width && next.y >= 1 && next.y <= height;
      // Blocked cells were put among the visited ones, so inserting fails for them too. A cell is
      // marked when first reached, and its cost and link aren't improved later.
      if (!isInside || !visited.insert(next).second) continue;
      const double cost = reached.at(cell).cost + step.cost;
      reached[next] = {cost, cell};
      // At cost 1.5 with 3 and 4 cells left this is 2.25 + 25 = 27.25.
      open.emplace(cost * cost + squaredDistance(next, goal), next);
      if (squaredDistance(next, goal) < squaredDistance(best, goal)) best = next;
    }
  }

  const Cell end = reached.contains(goal) ? goal : best;
  // Still being at the start means that no reached cell was nearer to the goal, so even `nearest`
  // gives nothing.
  if (end == start || (end != goal && !nearest)) return {};
  std::vector<Cell> path{end};
  while (path.back() != start) path.push_back(reached.at(path.back()).from);
  return path;
}
