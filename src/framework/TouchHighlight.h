#pragma once

#include <vector>

#include "engine/core/Object.h"
#include "util/Shaders.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

/// Brightens a widget with all pictures inside it while it is pressed. What is drawn in a way of its own,
/// such as in grey, stays so.
class TouchHighlight : public engine::Object {
 public:
  explicit TouchHighlight(engine::Node& node) : node_(node) {}

  /// A value of `UI_TouchHighLight`; 0 is the usual look.
  void setBright(float brightness);

 private:
  engine::Node& node_;
  ShaderPtr shader_;
  std::vector<engine::Weak<engine::Node>> bright_;
};

/// Lets a widget do so from its next click on. Buttons without a pressed picture do by themselves.
void keepTouchHightLight(engine::Widget& widget);
