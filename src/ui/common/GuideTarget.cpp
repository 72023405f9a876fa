/*
 * Looks up nodes of a screen by tag or by list key, and scrolls views so that a node or record can
 * be seen. getWidgetByTag keeps its results in a part attached to the screen and walks the tree
 * again when a result no longer holds. For a row that has no widget yet, jumpToRecord has to move
 * the list first; after that a lookup can find it.
 */
#include "ui/common/GuideTarget.h"

#include <map>

#include "engine/widgets/ScrollView.h"
#include "ui/common/UIer.h"
#include "util/common_util/Nodes.h"
#include "util/component/CellWindow.h"

using engine::Node;
using engine::ScrollView;
using engine::Value;

namespace {

// The name is compared for text tags only; the layout's tag and the guide id are compared as
// values.
bool hasTag(const Node& node, const Value& tag) {
  if (tag.isText() && node.getName() == tag.toText()) return true;
  const auto* widget = dynamic_cast<const engine::Widget*>(&node);
  return (widget && Value(widget->getOriTag()) == tag) || node.getExData(guideKey) == tag;
}

/// Hidden models of rows match as well, so one that shows comes first.
template <class Matches>
Node* findFirst(Node& root, Matches matches) {
  Node* found = nullptr;
  root.traverseChildren([&](Node& node) {
    // A hidden match is kept until one that shows replaces it, and the walk stops there. With
    // hidden A, hidden B and then C showing, found is A, then C; without C it stays A.
    if ((!found || node.isShow()) && matches(node)) found = &node;
    return !found || !found->isShow();
  });
  return found;
}

// With a list key the walk is done twice: for the scroll view with the tag, then inside it for the
// item. Null when either is missing.
Node* search(UIer& screen, const Value& tag, const Value& listKey, const std::string& itemName) {
  if (listKey.isNothing()) return findFirst(screen, [&](Node& node) { return hasTag(node, tag); });
  Node* const list = findFirst(
      screen, [&](Node& node) { return hasTag(node, tag) && dynamic_cast<const ScrollView*>(&node); });
  return list ? findFirst(*list,
                          [&](Node& node) {
                            return node.getName() == itemName && node.getExData(guideKey) == listKey;
                          })
              : nullptr;
}

/// Guides ask in every frame; the walk through the screen is done once.
class FoundWidgets : public engine::Object {
 public:
  explicit FoundWidgets(const Node&) {}
  // Weak, so a node that is destroyed leaves an empty entry and is searched for again.
  std::map<std::string, engine::Weak<Node>> byKey;
};

}  // namespace

Node* getWidgetByTag(UIer& screen, const Value& tag, const Value& listKey, const std::string& itemName) {
  auto* cache = screen.getPart<FoundWidgets>();
  if (!cache) cache = &screen.attach<FoundWidgets>();
  auto& found = cache->byKey[tag.print() + "/" + listKey.print() + "/" + itemName];
  // Lists show another record in a row that has left their view.
  const bool isStill =
      found && found->isShow() &&
      (listKey.isNothing() ? hasTag(*found.get(), tag) : found->getExData(guideKey) == listKey);
  // A miss is stored as null and a hidden node fails the check, so both are searched for again at
  // the next call.
  if (!isStill) found = search(screen, tag, listKey, itemName);
  return found.get();
}

// The walk goes on while the callback returns true. The first visible list that can jump to the id
// returns false and ends it, hence the negation.
bool jumpToRecord(UIer& screen, const Value& id) {
  return !screen.traverseChildren([&id](const Node& node) {
    const auto* const view = dynamic_cast<const ScrollView*>(&node);
    const auto window = view && view->isShow() ? CellWindow::of(*view) : nullptr;
    return !window || !window->jumpToGuide(id);
  });
}

ScrollView* isInScvAndGet(Node& node) {
  for (Node* at = &node; at; at = at->getParent()) {
    if (auto* view = dynamic_cast<ScrollView*>(at)) return view;
  }
  return nullptr;
}

void moveToWidget(Node& node) {
  ScrollView* const view = isInScvAndGet(node);
  if (!view) return;
  const engine::Vec2 middle = common_util::worldMiddleOf(node);
  // The middle goes from world to container coordinates, which move with the scrolling, so the
  // result doesn't depend on where the view stands now.
  view->jumpTo(view->centerOn(view->getContainer().convertToNode(middle)));
}

void delayMoveToWidget(Node& node) {
  node.doSthDelay({&node, [&node] { moveToWidget(node); }}, 0.01);
}
