/*
 * Each update shifts all children of the layer left by speed times the elapsed time, then puts
 * those that have passed the left edge behind the last one.
 */
#include "ui/lingshan/DriftingLayer.h"

#include <algorithm>

#include "engine/scene/Node.h"

DriftingLayer::DriftingLayer(engine::Node& layer, float speed) : layer_(layer) {
  layer.scheduleUpdate({this, [this, speed](double dt) { drift(speed * static_cast<float>(dt)); }});
}

void DriftingLayer::drift(float way) {
  constexpr float kOverlap = 1;  // hides the seams
  const auto endOf = [](const engine::NodePtr& panel) {
    return panel->getPositionX() + panel->getContentWidth();
  };
  const auto& panels = layer_.getChildren();
  for (const auto& panel : panels) panel->moveVec2({-way, 0});
  for (const auto& panel : panels) {
    if (endOf(panel) > 0) continue;
    // Everything has moved before this search, so with ends at 0, 100 and 200 the first panel goes
    // to 199.
    panel->setPositionX(endOf(*std::ranges::max_element(panels, {}, endOf)) - kOverlap);
  }
}
