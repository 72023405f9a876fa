#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class RewardMarks;

/// The tasks of the day: a page of the task screen. Above them stand the boxes for those who do many.
class DailyTaskHandler : public engine::Object {
 public:
  explicit DailyTaskHandler(engine::Node& panel);
  void init();

 private:
  void showBoxes();
  void tapBox(engine::Widget& box);

  engine::Node& panel_;
  RewardMarks& boxes_;
  bool isOpening_ = false;
};
