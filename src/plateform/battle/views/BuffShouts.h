#pragma once

#include <memory>
#include <string>

#include "engine/core/Object.h"

class BattleSide;
namespace engine {
class Widget;
}

/// Announces beside the figures of a side what buffs do.
class BuffShouts : public engine::Object {
 public:
  explicit BuffShouts(BattleSide& side) : side_(side) {}

  /// From the screen's edge and back, for a buff that begins.
  void slideIn(const std::string& text);
  /// In the middle of the side, for one that acts.
  void popUp(const std::string& text);

 private:
  std::shared_ptr<engine::Widget> makeLabel(const std::string& text);

  BattleSide& side_;
  int slides_ = 0;
};
