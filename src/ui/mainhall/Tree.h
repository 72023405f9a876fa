#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class Spine;

/// The old tree of the home view with the golden leaves below it. Both let touches through to the home view.
/// It is a part of its widget.
class Tree : public engine::Object {
 public:
  explicit Tree(engine::Node& widget);

  /// The home view has entered the scene.
  void enter();

  // --- for stories ---
  void growUp();
  void playFallenLeaves();

 private:
  void showTree();
  void showLeaves();
  void showPiles();
  void sweep();
  void press(bool isPressed);

  engine::Widget& widget_;
  engine::Weak<Spine> tree_;
};
