#pragma once

#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/widgets/Lookup.h"

namespace engine {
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
/// set the spacing of texts, let them glow, lay out rows, name widgets and start effects. Binding again adds
/// no second effect.
void bindChildren(engine::Node& root, LayoutOwner* owner = nullptr);

/// Another widget of the same layout, for rows and cells, with all that the layout asks for.
template <class T>
std::shared_ptr<T> cloneAndBind(const T& model) {
  auto copy = engine::copyOf(model);
  bindChildren(*copy);
  return copy;
}

/// The effects that the tags of this node have started, in the order of the tags.
std::vector<Actor*> getSpines(const engine::Node& node);
