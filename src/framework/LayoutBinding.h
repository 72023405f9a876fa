#pragma once

#include <string>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

class Actor;

/// A screen as its layout sees it.
class LayoutOwner {
 public:
  virtual ~LayoutOwner() = default;
  /// What a click does that the layout names so; nothing when the screen has no such action.
  virtual engine::Callback getClick(const std::string& name) = 0;
  /// The layout marks a widget by "__" and a name, for code that looks for it by that name alone.
  virtual void addLogicWidget(const std::string& name, engine::Widget& widget) = 0;
};

/// Does what a layout asks for beside its widgets: clicks by name, and the short tags of the user data, which
/// set the spacing of texts, let them glow, name widgets and start effects. Binding again adds no second
/// effect.
void bindChildren(engine::Node& root, LayoutOwner* owner = nullptr);

/// The effects that the tags of this node have started, in the order of the tags.
std::vector<Actor*> getSpines(const engine::Node& node);
