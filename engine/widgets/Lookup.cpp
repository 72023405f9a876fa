#include "engine/widgets/Lookup.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/widgets/ScrollView.h"

namespace engine {

Node* findNode(Node& root, std::string_view path) {
  Node* node = &root;
  while (node && !path.empty()) {
    const std::size_t slash = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, slash);
    Node* child = node->getChildByName(name);
    // Layouts write the content of scroll views as their children.
    auto* scroll = dynamic_cast<ScrollView*>(node);
    node = child || !scroll ? child : scroll->getContainer().getChildByName(name);
    path.remove_prefix(std::min(slash + 1, path.size()));
  }
  return node;
}

void reportMissing(const Node& root, std::string_view path, const char* kind) {
  std::string layout = "a layout";
  for (const Node* node = &root; node; node = node->getParent()) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    if (widget && !widget->getLayoutName().empty()) layout = widget->getLayoutName();
  }
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(kind, nullptr, nullptr, &status),
                                                    std::free);
  printError("%s has no %s of the kind %s", layout, path, name ? name.get() : kind);
}

}  // namespace engine
