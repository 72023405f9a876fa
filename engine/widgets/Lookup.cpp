#include "engine/widgets/Lookup.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/widgets/ScrollView.h"

namespace engine {
namespace {

std::string kindOf(const Node& node) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : typeid(node).name();
}

/// That of the nearest layout around the node.
std::string layoutOf(const Node* node) {
  for (; node; node = node->getParent()) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    if (widget && !widget->getLayoutName().empty()) return widget->getLayoutName();
  }
  return "a layout";
}

}  // namespace

Node* findNode(Node& root, std::string_view path) {
  Node* node = &root;
  while (node && !path.empty()) {
    const std::size_t slash = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, slash);
    // Layouts write the content of scroll views as their children.
    auto* scroll = dynamic_cast<ScrollView*>(node);
    Node* content = scroll ? scroll->getContainer().getChildByName(name) : nullptr;
    node = content ? content : node->getChildByName(name);
    path.remove_prefix(std::min(slash + 1, path.size()));
  }
  return node;
}

void reportMissing(const Node& root, std::string_view path, const std::shared_ptr<Node>& standIn) {
  printError("%s has no %s of the kind %s", layoutOf(&root), path, kindOf(*standIn));
  layouts().keep(standIn);
}

}  // namespace engine
