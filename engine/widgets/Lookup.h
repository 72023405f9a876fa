#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Engine.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Layouts.h"

namespace engine {

/// The node at the end of a path of names, such as "panMain/btnOk"; the empty path is the root itself.
Node* findNode(Node& root, std::string_view path);
/// Names the path and the layout that it is missing from. The engine keeps the node that stands in.
void reportMissing(const Node& root, std::string_view path, const std::shared_ptr<Node>& standIn);

/// For children that need not be there: null when there is none of this kind.
template <class T>
T* find(Node& root, std::string_view path) {
  return dynamic_cast<T*>(findNode(root, path));
}

/// For children that a layout must have. A missing one is named in the log, and a stand-in that nobody sees
/// takes its place, so that the screen goes on without it.
template <class T>
T& get(Node& root, std::string_view path) {
  if (T* found = find<T>(root, path)) return *found;
  const auto standIn = std::make_shared<T>();
  reportMissing(root, path, standIn);
  return *standIn;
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

/// Another widget as its layout describes this one, with its children: for rows and cells. What code has
/// changed since isn't copied.
template <class T>
std::shared_ptr<T> copyOf(const T& model) {
  const auto copy = std::dynamic_pointer_cast<T>(layouts().copy(model));
  return copy ? copy : std::make_shared<T>();
}

}  // namespace engine
