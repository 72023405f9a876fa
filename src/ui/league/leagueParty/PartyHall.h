#pragma once

#include <map>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {
class Node;
class ScrollView;
class Widget;
}  // namespace engine

/// The room of the banquet: pieces side by side, on each four columns of two desks. It grows with the league.
class PartyHall {
 public:
  /// What is drawn above what: a desk above its guest, and the row in front above the one behind.
  enum Level { Map = 1, RoleBehind = 50, DeskBehind = 100, RoleInFront = 150, DeskInFront = 200 };

  /// `layout` has the view, and the models of piece and desk.
  PartyHall(engine::Widget& layout, const engine::Handler<void(int desk)>& onDesk,
            const engine::Handler<void(engine::Vec2 point)>& onFloor);

  engine::Node& getGround() const;
  /// In the middle of what the player sees now.
  engine::Node& getStage() const;
  /// The corner where there is no such desk.
  engine::Vec2 getDeskPlace(int desk) const;
  /// Of somebody at the desk; 0 for none.
  static int getRoleLevel(int desk) { return desk % 2 == 1 ? RoleInFront : RoleBehind; }

 private:
  void addPieces();
  void addDesks(const engine::Handler<void(int desk)>& onDesk);
  void addRoad(const engine::Handler<void(engine::Vec2 point)>& onFloor);

  engine::Widget& layout_;
  engine::ScrollView& view_;
  std::map<int, engine::Vec2> desks_;
};
