/*
 * Starts actions at once, steps them each frame and drops those that are over or whose node is
 * gone; a resting node's actions wait.
 */
#include "engine/scene/ActionManager.h"

#include "engine/core/Guard.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

namespace engine {

void ActionManager::run(Node& node, std::shared_ptr<Action> action) {
  guarded([&] { action->start(node); });
  running_.add({node.weak_from_this(), std::move(action)});
}

void ActionManager::update(double dt) {
  running_.forEach([dt](const Running& running) {
    const auto node = running.node.lock();
    if (running.action->isStopped() || !node || node->rests()) return;
    // A step that doesn't get to give its answer counts as over.
    bool over = true;
    guarded([&] { over = running.action->step(*node, dt).has_value(); });
    if (over) running.action->stop();
  });
  // Removal waits until the walk through the list has ended.
  running_.removeIf(
      [](const Running& running) { return running.action->isStopped() || running.node.expired(); });
}

}  // namespace engine
