#pragma once

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Node;
class Slider;
class Widget;
}  // namespace engine

/// How many, and how many there can be.
struct CountRange {
  int nNum = 0;
  int minNum = 0;
  int maxNum = 100;
};

/// Lets the player choose a number by a slider and two buttons, which go on by themselves while they are
/// held. `ui/common/countPicker.xml` is its look.
class CountPicker : public engine::Object {
 public:
  using Chosen = engine::Handler<void(int)>;
  CountPicker(engine::Node& panel, const CountRange& range, Chosen onChange);

  void initWithNum(const CountRange& range);
  /// Numbers beyond an end are brought to it.
  void setNum(int number);
  int getNum() const { return range_.nNum; }

 private:
  void bindButton(engine::Widget& button, int step);
  void show();

  engine::Node& panel_;
  engine::Slider& slider_;
  engine::Widget& btnAdd_;
  engine::Widget& btnMinus_;
  CountRange range_;
  Chosen onChange_;
  engine::Timer hold_;
};
