#pragma once

#include <memory>

#include "engine/core/Handler.h"
#include "engine/core/Object.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class Spine;

/// A card that lies face down until it is turned, a part of its widget: "back/panAnim" shows its back, "item"
/// what it holds and "front" the light in which it turns.
class TurningCard : public engine::Object {
 public:
  explicit TurningCard(engine::Node& card);

  void lie(bool isFaceUp);
  /// It lies face down, but the player sees through it.
  void peek();
  /// Once the face begins to show, the function fills it.
  void turn(const engine::Callback& onFace = {});
  bool isTurning() const { return isTurning_; }

 private:
  void reveal(const engine::Callback& onFace);

  engine::Node& card_;
  engine::Widget& item_;
  std::shared_ptr<Spine> back_;
  bool isTurning_ = false;
};
