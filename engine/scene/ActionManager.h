#pragma once

#include <memory>

#include "engine/core/SafeList.h"

namespace engine {

class Action;
class Node;

/// Runs the actions of all nodes; those of a node outside the running scene rest.
class ActionManager {
 public:
  void run(Node& node, std::shared_ptr<Action> action);
  void update(double dt);

 private:
  struct Running {
    std::weak_ptr<Node> node;
    std::shared_ptr<Action> action;
  };
  SafeList<Running> running_;
};

}  // namespace engine
