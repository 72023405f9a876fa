/*
 * Keeps lists of listeners by event name and calls them synchronously, sorted by priority and
 * drawing order. Removal only empties a listener's function; the entry is swept out when the next
 * listener for the same event is added. Dispatch works on a snapshot of shared pointers, so a
 * listener added by a handler waits for the next dispatch.
 */
#include "engine/scene/EventDispatcher.h"

#include <algorithm>
#include <vector>

#include "engine/core/Guard.h"
#include "engine/scene/DrawOrder.h"
#include "engine/scene/Node.h"

namespace engine {

struct EventDispatcher::Listener {
  Id id = 0;
  Function function;
  int priority = 0;
  bool ofNode = false;
  Weak<Node> node;

  // ofNode tells a listener whose node has died from one that never had a node, since the pointer
  // is empty in both.
  bool isGone() const { return !function || (ofNode && !node); }
  bool hears() const { return !isGone() && (!ofNode || node->isRunning()); }
  // Node listeners keep priority 0, so -1 runs before them and 1 after them; a plain listener at 0
  // follows the nodes. Both nodes must be alive here, which dispatch ensures by sorting only
  // listeners that hear.
  bool comesBefore(const Listener& other) const {
    if (priority != other.priority) return priority < other.priority;
    if (!ofNode || !other.ofNode) return ofNode && !other.ofNode;
    return isDrawnAbove(*node.get(), *other.node.get());
  }
};

EventDispatcher::Id EventDispatcher::add(std::string_view event, Listener listener) {
  listener.id = ++added_;
  auto& listeners = listeners_.try_emplace(std::string(event)).first->second;
  listeners.removeIf([](const auto& old) { return old->isGone(); });
  listeners.add(std::make_shared<Listener>(std::move(listener)));
  return added_;
}

EventDispatcher::Id EventDispatcher::listen(std::string_view event, Function function, int priority) {
  return add(event, {.function = std::move(function), .priority = priority});
}

EventDispatcher::Id EventDispatcher::listen(std::string_view event, Function function, Node& node) {
  return add(event, {.function = std::move(function), .ofNode = true, .node = &node});
}

void EventDispatcher::remove(Id id) {
  for (auto& [event, listeners] : listeners_) {
    listeners.forEach([id](const auto& listener) {
      if (listener->id == id) listener->function = nullptr;
    });
  }
}

void EventDispatcher::dispatch(std::string_view event, const Value& data) {
  const auto found = listeners_.find(event);
  if (found == listeners_.end()) return;
  std::vector<std::shared_ptr<Listener>> order;
  found->second.forEach([&order](const auto& listener) {
    if (listener->hears()) order.push_back(listener);
  });
  std::stable_sort(order.begin(), order.end(),
                   [](const auto& a, const auto& b) { return a->comesBefore(*b); });
  for (const auto& listener : order) {
    // Asked again, as an earlier handler may have removed this listener or taken its node out of
    // the scene.
    if (listener->hears()) guarded([&] { listener->function(data); });
  }
}

}  // namespace engine
