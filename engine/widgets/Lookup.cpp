#include "engine/widgets/Lookup.h"

#include <map>

#include "engine/core/Demangle.h"
#include "engine/core/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace engine {
namespace {

/// That of the nearest layout around the node.
std::string layoutOf(const Node* node) {
  for (; node; node = node->getParent()) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    if (widget && !widget->getLayoutName().empty()) return widget->getLayoutName();
  }
  return "a layout";
}

/// The stand-ins for what a node lacks, in a hidden panel below it.
class StandIns : public Object {
 public:
  explicit StandIns(Node& root) : place_(std::make_shared<Panel>()) {
    place_->setVisible(false);
    root.addChild(place_);
  }
  NodePtr& operator[](const std::string& key) { return nodes_[key]; }
  void add(const NodePtr& node) { place_->addChild(node); }

 private:
  std::shared_ptr<Panel> place_;
  std::map<std::string, NodePtr> nodes_;
};

}  // namespace

// These match the `extern template` lines of the header, which keep other places from making this
// code themselves; a type named there but not here can fail to link.
template NodePtr makeNode<Button>();
template NodePtr makeNode<ImageView>();
template NodePtr makeNode<ScrollView>();
template NodePtr makeNode<Text>();
template NodePtr makeNode<Widget>();

Node* findNode(Node& root, std::string_view path) {
  Node* node = &root;
  while (node && !path.empty()) {
    const std::size_t slash = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, slash);
    // Layouts write the content of scroll views as their children.
    auto* scroll = dynamic_cast<ScrollView*>(node);
    Node* content = scroll ? scroll->getContainer().getChildByName(name) : nullptr;
    // A scroll view's content goes first; its own children are the fallback.
    node = content ? content : node->getChildByName(name);
    // The last name has no slash behind it: for "btnOk" the `min` takes off 5 characters, not 6.
    path.remove_prefix(std::min(slash + 1, path.size()));
  }
  return node;
}

Node& getStandIn(Node& root, std::string_view path, const std::type_info& kind, NodePtr (*make)()) {
  auto* const known = root.getPart<StandIns>();
  StandIns& standIns = known ? *known : root.attach<StandIns>();
  // `get` casts the result without a check, so the key holds the kind too: one path asked for as
  // two types gives two nodes.
  NodePtr& standIn = standIns[std::string(path) + " " + kind.name()];
  if (!standIn) {
    printError("%s has no %s of the kind %s", layoutOf(&root), path, demangle(kind.name()));
    standIn = make();
    standIns.add(standIn);
  }
  return *standIn;
}

}  // namespace engine
