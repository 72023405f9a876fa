#pragma once

#include <map>
#include <memory>

#include "engine/core/Object.h"

class BattleSide;
namespace engine {
class Widget;
}

/// The buffs of a side: one icon each, with the rounds left. A tap describes the buff.
class BuffIcons : public engine::Object {
 public:
  explicit BuffIcons(BattleSide& side) : side_(side) {}

  /// Adds the icon, or changes the rounds of the one that it has.
  void show(int buff, int rounds);
  /// It blinks and goes.
  void remove(int buff);

 private:
  std::shared_ptr<engine::Widget> add(int buff);
  void sortBuffList();

  BattleSide& side_;
  std::map<int, std::shared_ptr<engine::Widget>> icons_;
  int leaving_ = 0;  // while one blinks the others keep their places
};
