#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "util/effect_utils/BaseEffect.h"

namespace engine {
class Node;
}

/// Scatters nodes: each shows after a while and flies to its own point of a rectangle.
class ManyNode : public BaseEffect {
 public:
  struct Args {
    engine::Rect rect;       // x and y are its centre
    double dur = 1;          // of all together
    double maxDalay = 0.35;  // shares of it
    double maxRemain = 0.35;
    engine::Value endAction = {};  // what each node does then: a request for `NodeAction`
    bool bBack = false;            // they take a run-up
  };

  ManyNode(const std::vector<engine::Node*>& nodes, const Args& args, engine::Callback callback = {});

 protected:
  void execute_() override;

 private:
  std::vector<engine::Weak<engine::Node>> nodes_;
  Args args_;
  std::vector<EffectPtr> ends_;
};
