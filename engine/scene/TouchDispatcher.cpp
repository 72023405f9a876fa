/*
 * Carries finger events to the nodes of the running scene. A new touch walks the tree from the
 * topmost node down, and each listener that claims it is copied into a claim; claims are kept in
 * held_ by finger, and later moves, ends and cancels go by them alone. Claims hold their nodes
 * weakly, so a node that is gone is skipped. Listeners may call back into the dispatcher and
 * change held_, so the code here works on copies or entries already taken out, and asks hears()
 * again before it tells of a move.
 */
#include "engine/scene/TouchDispatcher.h"

#include <algorithm>
#include <ranges>

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

constexpr double kGlance = 0.5;  // seconds until a player reacts to what has opened or closed, or taps twice
constexpr double kHammering = 0.3;  // between taps of one who doesn't look in between
constexpr float kSamePlace = 30;

}  // namespace

bool TouchDispatcher::isBlocked() const { return deviceClock().steady() < blockedUntil_; }

void TouchDispatcher::blockFor(double seconds) {
  // A shorter block can't cut a longer one: with 2 s left, blockFor(0.5) changes nothing. The end
  // is set before the fingers are cancelled, so that a listener can't start a new touch meanwhile
  // and keep the loop below going.
  blockedUntil_ = std::max(blockedUntil_, deviceClock().steady() + seconds);
  while (!held_.empty()) cancelled(held_.begin()->first);
}

void TouchDispatcher::turnWheel(Vec2 position, Vec2 steps) const {
  bool isTaken = false;
  for (Node* node = findTopmost(position); node && !isTaken; node = node->getParent()) {
    guarded([&] { isTaken = node->onWheel(position, steps); });
  }
}

void TouchDispatcher::onChange(const Node& window) {
  // The window must hang in the running scene at this moment, as the check climbs from the topmost
  // node there to its parents. Without a touch before, or with one that lies elsewhere, nothing
  // changes.
  if (!last_ || !isTopmost(window, *last_)) return;
  const double now = deviceClock().steady();
  unseenUntil_ = now + kGlance;
  // Gathered first, because cancelled() takes entries out of held_ and would break the loop over
  // it.
  std::vector<int> unseeing;
  for (const auto& [id, held] : held_) {
    // A second tap that began 0.2 s ago is cancelled; a finger held for 0.8 s, or one that came
    // down at a new place, goes on.
    if (held.repeats && now - held.began < kGlance) unseeing.push_back(id);
  }
  for (const int id : unseeing) cancelled(id);
}

/// Whether a new touch comes from a player who hasn't seen what lies there now.
bool TouchDispatcher::isUnseeing(bool repeats) {
  const double now = deviceClock().steady();
  const bool unseeing = repeats && now < unseenUntil_;
  // Each ignored tap prolongs the wait. If a window opens at 10.0, the wait lasts until 10.5; a
  // tap at 10.4 moves it to 10.7 and one at 10.6 to 10.9. A tap at 11.0 counts and clears it, as
  // does a tap at another place.
  unseenUntil_ = unseeing ? std::max(unseenUntil_, now + kHammering) : 0;
  return unseeing;
}

/// Offers a new touch to the node and all below it, topmost first. Answers whether it was swallowed.
bool TouchDispatcher::offer(Node& node, const Touch& touch, std::vector<Claim>& claims) {
  if (!node.isVisible() || !node.isRunning()) return false;
  const auto children = node.getChildren();
  // Children with a Z order of 0 or more lie above the node, those below 0 beneath it, so the
  // node's own listener is asked between the two passes.
  const auto offerAll = [&](bool above) {
    for (const auto& child : children | std::views::reverse) {
      if ((child->getZOrder() >= 0) == above && offer(*child, touch, claims)) return true;
    }
    return false;
  };
  const bool open = node.letsTouchesIn(touch.position);
  const bool swallowed = open && offerAll(true);
  if (const TouchListener* listener = node.getTouchListener()) {
    // A copy, as the callback may replace the node's listener; the claim goes on with the one that
    // answered.
    const TouchListener kept = *listener;
    bool claimed = false;
    guarded([&] { claimed = swallowed ? kept.beganInside(touch) : kept.began(touch); });
    if (claimed) {
      claims.push_back({node.weak_from_this(), kept});
      // Without swallowing, the claim is kept but the touch goes on to the children beneath and
      // then to the nodes below.
      if (kept.swallows) return true;
    }
  }
  // After a child has swallowed the touch, true goes up level by level: lower siblings are
  // skipped, while each parent with a listener is still asked through beganInside.
  return swallowed || (open && offerAll(false));
}

Node* TouchDispatcher::findTopmost(Vec2 position) const {
  const auto scene = director().getRunningScene();
  return scene && !isBlocked() ? findTopmost(*scene, position) : nullptr;
}

// Goes through the tree in the order of offer() but calls no listener. One that doesn't swallow is
// passed over, since the touch would go on below it.
Node* TouchDispatcher::findTopmost(Node& node, Vec2 position) {
  if (!node.isVisible()) return nullptr;
  const auto findInChildren = [&](bool above) -> Node* {
    if (!node.letsTouchesIn(position)) return nullptr;
    for (const auto& child : node.getChildren() | std::views::reverse) {
      Node* const found = (child->getZOrder() >= 0) == above ? findTopmost(*child, position) : nullptr;
      if (found) return found;
    }
    return nullptr;
  };
  if (Node* found = findInChildren(true)) return found;
  const TouchListener* const listener = node.getTouchListener();
  if (listener && listener->swallows && node.contains(position)) return &node;
  return findInChildren(false);
}

/// Whether a touch here goes to the window or to anything in it.
bool TouchDispatcher::isTopmost(const Node& window, Vec2 position) const {
  const Node* node = findTopmost(position);
  while (node && node != &window) node = node->getParent();
  return node;
}

bool TouchDispatcher::hears(const Node& node, int id) const {
  const auto found = held_.find(id);
  return found != held_.end() && std::ranges::any_of(found->second.claims, [&node](const Claim& claim) {
           return claim.node.lock().get() == &node;
         });
}

void TouchDispatcher::takeOver(int id, const Node& taker) {
  const auto found = held_.find(id);
  if (found == held_.end()) return;
  // The whole entry is copied and the other claims are dropped before anyone is told, so hears()
  // already denies them while their cancelled runs, and a listener may drop the finger altogether.
  // The taker must have a claim already; it gets none here.
  const Held held = found->second;
  std::erase_if(found->second.claims,
                [&taker](const Claim& claim) { return claim.node.lock().get() != &taker; });
  for (const Claim& claim : held.claims) {
    const auto node = claim.node.lock();
    if (node && node.get() != &taker) guarded([&] { claim.listener.cancelled(held.touch); });
  }
}

void TouchDispatcher::began(int id, Vec2 position) {
  if (isBlocked()) return;
  cancelled(id);  // the system lost its end
  // Measured from where the last touch was seen, its end included. After (100, 100), a touch at
  // (120, 110) is about 22 away and repeats; one at (140, 100) doesn't. The place is noted even
  // for a tap that is then ignored, so that a row of taps stays a row.
  const bool repeats = last_ && (*last_ - position).length() < kSamePlace;
  last_ = position;
  const auto scene = director().getRunningScene();
  if (!scene || isUnseeing(repeats)) return;
  Held held{{id, position, position, position}, {}, repeats, deviceClock().steady()};
  offer(*scene, held.touch, held.claims);
  // Only now is the finger held, so takeOver() finds nothing for it while began or beganInside is
  // running.
  if (!held.claims.empty()) held_[id] = std::move(held);
}

void TouchDispatcher::moved(const std::vector<Finger>& fingers) {
  // A listener for several fingers hears of all that it holds at once.
  std::map<Node*, std::pair<Claim, Touches>> together;
  for (const Finger& finger : fingers) {
    const auto found = held_.find(finger.id);
    if (found == held_.end()) continue;
    Touch& touch = found->second.touch;
    touch.previous = touch.position;
    touch.position = finger.position;
    // Copied after the update, so listeners get the new position, and one that cancels the finger
    // doesn't pull the claims from under the loop.
    const Held held = found->second;
    for (const Claim& claim : held.claims) {
      const auto node = claim.node.lock();
      if (!node || !node->isRunning() || !hears(*node, finger.id)) continue;
      if (claim.listener.allMoved) {
        auto& [first, touches] = together.try_emplace(node.get(), claim, Touches()).first->second;
        touches.push_back(held.touch);
      } else {
        guarded([&] { claim.listener.moved(held.touch); });
      }
    }
  }
  for (auto& [node, moves] : together) {
    auto& [claim, touches] = moves;
    // A listener before this one may have had touches cancelled.
    const auto kept = claim.node.lock();
    std::erase_if(touches, [&](const Touch& touch) { return !kept || !hears(*kept, touch.id); });
    if (touches.empty()) continue;
    guarded([&claim = claim, &touches = touches] { claim.listener.allMoved(touches); });
  }
}

void TouchDispatcher::ended(int id, Vec2 position) {
  last_ = position;
  // Taken out before anyone is told, so a listener that asks about this finger or cancels it finds
  // it gone.
  auto taken = held_.extract(id);
  if (taken.empty()) return;
  Touch& touch = taken.mapped().touch;
  touch.previous = touch.position;
  touch.position = position;
  for (const Claim& claim : taken.mapped().claims) {
    const auto node = claim.node.lock();
    if (!node) continue;
    // A node that has left the running scene mustn't act on the touch, so it hears of a cancel
    // instead of an end.
    const auto& told = node->isRunning() ? claim.listener.ended : claim.listener.cancelled;
    guarded([&] { told(touch); });
  }
}

void TouchDispatcher::cancelled(int id) {
  const auto taken = held_.extract(id);
  if (taken.empty()) return;
  for (const Claim& claim : taken.mapped().claims) {
    if (claim.node.lock()) guarded([&] { claim.listener.cancelled(taken.mapped().touch); });
  }
}

}  // namespace engine
