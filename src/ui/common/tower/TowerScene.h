#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/core/Object.h"

namespace engine {
class Widget;
}
class Actor;

/// A storey of a tower: its monster, the player before it, and his way up once it has been beaten.
class TowerScene : public engine::Object {
 public:
  /// The widgets are those of `ui/monsterDup/tower.xml`.
  explicit TowerScene(engine::Widget& root);

  void showMonster(const std::string& figure);

  /// The monster falls, and the player is carried to the next storey. `onFallen` runs when nobody can see the
  /// monster any more: the next one can take its place.
  void climb(const engine::Callback& onFallen, const engine::Callback& onArrived);
  bool isClimbing() const { return isClimbing_; }

 private:
  void fall();
  void carry();
  void scroll();
  void arrive();
  /// The player is seen from the front while he is carried.
  void showFront(bool isFront);

  engine::Widget& background_;
  engine::Widget& monsterPlace_;
  engine::Widget& death_;
  engine::Widget& light_;
  engine::Widget& portal_;
  engine::Widget& rolePlace_;
  engine::Widget& clouds_;
  std::shared_ptr<Actor> monster_;
  std::shared_ptr<Actor> role_;
  std::shared_ptr<Actor> front_;
  engine::Vec2 home_;  // where the player stands
  bool isClimbing_ = false;
  engine::Callback onFallen_;
  engine::Callback onArrived_;
};
