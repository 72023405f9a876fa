#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/Engine.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Layouts.h"

namespace engine {

/// The node at the end of a path of names, such as "panMain/btnOk"; the empty path is the root itself.
Node* findNode(Node& root, std::string_view path);
/// What takes the place of a missing child: one for each path and kind, made when it is first asked for.
Node& getStandIn(Node& root, std::string_view path, const std::type_info& kind, NodePtr (*make)());

/// A new node of this type, for `getStandIn`.
template <class T>
NodePtr makeNode() {
  return std::make_shared<T>();
}

/// For children that need not be there: null when there is none of this kind.
template <class T>
T* find(Node& root, std::string_view path) {
  return dynamic_cast<T*>(findNode(root, path));
}

/// For children that a layout must have. A missing one is named in the log, and a stand-in that nobody sees
/// takes its place, so that the screen goes on without it. It has a parent and a place in the scene like any
/// other, and goes with the root.
template <class T>
T& get(Node& root, std::string_view path) {
  if (T* found = find<T>(root, path)) return *found;
  return static_cast<T&>(getStandIn(root, path, typeid(T), makeNode<T>));
}

/// For numbered families: "item" finds item1, item2 and so on, up to the first that is missing.
template <class T>
std::vector<T*> family(Node& root, std::string_view path) {
  std::vector<T*> members;
  while (T* member = find<T>(root, std::string(path) + std::to_string(members.size() + 1))) {
    members.push_back(member);
  }
  return members;
}

/// Another widget as its layout describes this one, with its children: for rows and cells. It shows, though
/// the model may hide. What code has changed since isn't copied.
template <class T>
std::shared_ptr<T> copyOf(const T& model) {
  const auto copy = std::dynamic_pointer_cast<T>(layouts().copy(model));
  return copy ? copy : std::make_shared<T>();
}

// Compiled once, not in each screen.
class Button;
class ImageView;
class ScrollView;
class Text;
class Widget;
extern template NodePtr makeNode<Button>();
extern template NodePtr makeNode<ImageView>();
extern template NodePtr makeNode<ScrollView>();
extern template NodePtr makeNode<Text>();
extern template NodePtr makeNode<Widget>();

}  // namespace engine
