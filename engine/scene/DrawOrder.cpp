/*
 * Compares two nodes by following both paths down from the root to the point where they part.
 */
#include "engine/scene/DrawOrder.h"

#include <algorithm>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {
namespace {

/// From the root down to the node.
std::vector<const Node*> pathTo(const Node& node) {
  std::vector<const Node*> path;
  for (const Node* step = &node; step; step = step->getParent()) path.push_back(step);
  std::reverse(path.begin(), path.end());
  return path;
}

}  // namespace

bool isDrawnAbove(const Node& a, const Node& b) {
  const auto pathA = pathTo(a);
  const auto pathB = pathTo(b);
  const auto [forkA, forkB] = std::mismatch(pathA.begin(), pathA.end(), pathB.begin(), pathB.end());
  // Here a is b itself or an ancestor of b. Children below zero are drawn before their parent, so
  // a lies above b only if the branch towards b starts at, say, z -1.
  if (forkA == pathA.end()) return forkB != pathB.end() && (*forkB)->getZOrder() < 0;
  if (forkB == pathB.end()) return (*forkA)->getZOrder() >= 0;
  if (forkA == pathA.begin()) return false;  // different trees
  // The children at the fork stand in drawing order, so the branch found first lies below.
  for (const auto& child : (*(forkA - 1))->getChildren()) {
    if (child.get() == *forkA) return false;
    if (child.get() == *forkB) return true;
  }
  return false;
}

}  // namespace engine
