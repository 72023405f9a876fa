#pragma once

#include <memory>

#include "engine/core/Handler.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class ScrollView;
}

/// Lets the player drag cards: a copy follows his finger and is dropped where that ends. The layer lies above
/// the cards, leaves them their touches, and takes a finger over once it drags. Lists don't scroll then.
class DragLayer : public engine::Node {
 public:
  DragLayer();

  struct Card {
    /// What follows the finger.
    engine::Handler<std::shared_ptr<engine::Node>()> copy;
    /// The finger has ended there, in world coordinates.
    engine::Handler<void(engine::Vec2 place)> drop;
    /// When given: the finger has hardly moved from where it began, so the player meant a tap.
    engine::Callback tap = {};
    /// It is dropped in the list that it comes from: near an end of that more comes into view.
    bool staysInList = false;
  };
  /// A touch has just begun on a card that can be dragged.
  void pick(engine::Node& place, Card card);

 private:
  void begin(const engine::Touch& touch);
  void follow(const engine::Touch& touch);
  void scrollList(double dt);
  void drop(const engine::Touch& touch);
  void end();
  bool isDrag(const engine::Touch& touch) const;

  int finger_ = 0;
  double since_ = 0;
  Card card_;
  engine::Vec2 origin_;                    // the middle of the card
  engine::Weak<engine::ScrollView> list_;  // that it lies in
  std::shared_ptr<engine::Node> copy_;     // while the player drags
  engine::Vec2 place_;                     // of his finger then
  engine::Timer scrolling_;
};
