#pragma once

#include "util/effect_utils/MoveEffect.h"

namespace engine {
class ListView;
class Widget;
}  // namespace engine

/// Lets a row of pictures run through a horizontal list, as on a slot machine, until the chosen one stands in
/// the window. The first `count` items turn as on a ring, the others only roll by at the start.
class ScrollEffect : public MoveEffect {
 public:
  struct Args {
    std::size_t count;   // how many take part
    engine::Widget* to;  // the one that wins
  };

  ScrollEffect(engine::ListView& list, const Args& args, engine::Callback callback = {});

 private:
  void execute_() override;
  VeloTimeModel chooseModel();
  /// Puts the items into a new order, with the winner at this place.
  void arrange(std::size_t target);
  void updateView_(double steps, double lastSteps) override;

  engine::Weak<engine::ListView> list_;
  engine::Weak<engine::Widget> winner_;
  std::size_t count_;
  std::vector<std::shared_ptr<engine::Widget>> upsetList_;  // those on the ring
  std::vector<std::shared_ptr<engine::Widget>> emptyLst_;
  float itemWidth_ = 0;
  float minX_ = 0;
  float maxX_ = 0;
  double willStop_ = 0;
};
