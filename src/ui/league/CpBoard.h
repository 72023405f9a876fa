#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {
class Widget;
}

/// What the league's ground shows above the player and the member with whom he sits: how long they still
/// stay, and the boxes on the way. Each is opened as soon as it is due.
class CpBoard : public engine::Object {
 public:
  /// `onPaid` hears of each award, once it has been shown.
  CpBoard(engine::Widget& board, engine::Widget& stage, engine::Callback onPaid);

  void showAt(engine::Vec2 point);
  void hide();
  /// To be called every second.
  void update();

 private:
  void showTime(double passed);
  void showBoxes();
  void claimNext(double passed);
  void onClaimed(int award);
  void openBox(int award);
  engine::Widget& getBox(int award) const;

  engine::Widget& board_;
  engine::Widget& stage_;
  engine::Callback onPaid_;
  bool isClaiming_ = false;
};
