#pragma once

#include "engine/core/Object.h"

namespace engine {
class Widget;
}

/// What the banquet's hall tells above and below the guests: what it brings, how long it goes on, its heat
/// and the boxes that this opens.
class PartyBoard : public engine::Object {
 public:
  explicit PartyBoard(engine::Widget& layout) : layout_(layout) {}

  void showRewards();
  void showRounds();
  void showTime();
  void showHeat();

 private:
  void openBox(int box);

  engine::Widget& layout_;
};
