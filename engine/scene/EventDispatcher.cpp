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
  bool removed = false;

  bool isGone() const { return removed || !function || (ofNode && !node); }
  bool hears() const { return !isGone() && (!ofNode || node->isRunning()); }
};

EventDispatcher::Id EventDispatcher::add(std::string_view event, Listener listener) {
  listener.id = ++added_;
  auto& listeners = listeners_.try_emplace(std::string(event)).first->second;
  listeners.push_back(std::make_shared<Listener>(std::move(listener)));
  return added_;
}

EventDispatcher::Id EventDispatcher::listen(std::string_view event, Function function, int priority) {
  return add(event, {.function = std::move(function), .priority = priority});
}

EventDispatcher::Id EventDispatcher::listen(std::string_view event, Function function, Node& node) {
  return add(event, {.function = std::move(function), .ofNode = true, .node = &node});
}

void EventDispatcher::remove(Id id) {
  for (const auto& [event, listeners] : listeners_) {
    for (const auto& listener : listeners) listener->removed |= listener->id == id;
  }
}

void EventDispatcher::dispatch(std::string_view event, const Value& data) {
  const auto found = listeners_.find(event);
  if (found == listeners_.end()) return;
  std::erase_if(found->second, [](const auto& listener) { return listener->isGone(); });

  // A copy: listeners may come and go while they are called.
  auto order = found->second;
  std::erase_if(order, [](const auto& listener) { return !listener->hears(); });
  std::stable_sort(order.begin(), order.end(), [](const auto& a, const auto& b) {
    if (a->priority != b->priority) return a->priority < b->priority;
    return a->ofNode && b->ofNode && isDrawnAbove(*a->node.get(), *b->node.get());
  });
  for (const auto& listener : order) {
    if (listener->hears()) guarded([&] { listener->function(data); });
  }
}

}  // namespace engine
