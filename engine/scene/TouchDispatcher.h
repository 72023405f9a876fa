#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/Touch.h"

namespace engine {

class Node;

/// Brings the fingers on the screen to the nodes that listen. Positions are in the scene's coordinates.
class TouchDispatcher {
 public:
  struct Finger {
    int id;
    Vec2 position;
  };
  void began(int id, Vec2 position);
  /// All fingers that moved in one event of the system.
  void moved(const std::vector<Finger>& fingers);
  void ended(int id, Vec2 position);
  void cancelled(int id);

  /// From now on only this node hears of the finger; for the others it is cancelled.
  void takeOver(int id, const Node& taker);
  /// The first node that could take a touch here for itself; null when there is none, or while touches are
  /// ignored.
  Node* findTopmost(Vec2 position) const;
  /// Ignores every touch for so many seconds; those under way are cancelled.
  void blockFor(double seconds);
  /// The mouse wheel: what lies topmost there hears of it first, then its parents, until one takes it.
  void turnWheel(Vec2 position, Vec2 steps) const;
  /// A window has opened, or is about to close. Who goes on tapping where it lies hasn't seen that yet: his
  /// taps count neither for it nor for what lies below, until he pauses or taps somewhere else.
  void onChange(const Node& window);

 private:
  struct Claim {
    std::weak_ptr<Node> node;
    TouchListener listener;
  };
  struct Held {
    Touch touch;
    std::vector<Claim> claims;
    bool repeats = false;  // the touch before, by its place
    double began = 0;
  };
  bool isUnseeing(bool repeats);
  bool isBlocked() const;
  bool hears(const Node& node, int id) const;
  static Node* findTopmost(Node& node, Vec2 position);
  bool isTopmost(const Node& window, Vec2 position) const;
  bool offer(Node& node, const Touch& touch, std::vector<Claim>& claims);

  std::map<int, Held> held_;
  double blockedUntil_ = 0;
  std::optional<Vec2> last_;  // where the touch before was last seen
  double unseenUntil_ = 0;    // by who goes on tapping there
};

}  // namespace engine
