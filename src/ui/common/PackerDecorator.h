#pragma once

#include <map>

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"

namespace engine {
class Button;
class Node;
}  // namespace engine

/// Lets a button fold and unfold what shows in its own child "panel".
class PackerDecorator : public engine::Object {
 public:
  static PackerDecorator& decorate(engine::Button& button);
  explicit PackerDecorator(engine::Node& button) : button_(button) {}

  bool isOpen() const { return isOpen_; }
  void onClicked();

 private:
  void unfold(engine::Node& child, int number, engine::Vec2 place);
  void fold(engine::Node& child, engine::Vec2 place, float top);

  engine::Node& button_;
  std::map<const engine::Node*, engine::Vec2> places_;  // of the children that fold, when they are unfolded
  bool isOpen_ = true;
};
