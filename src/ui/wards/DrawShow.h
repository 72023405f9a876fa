#pragma once

#include <memory>

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}
class Spine;

/// The night in which a draw is answered: lights gather in an array until it opens. It covers the hall, also
/// behind what the draw has brought, until `hide`. A tap goes straight to the result.
class DrawShow : public engine::Object {
 public:
  /// The panel has the places "panSpineBg" and "panFish" for the array and what happens in it.
  explicit DrawShow(engine::Widget& panel);

  /// The player has asked for a draw, whose answer is on its way.
  void playSound();
  /// `showResult` runs once, at the end or at a tap.
  void play(const engine::Callback& showResult);
  void hide();

 private:
  void begin();
  void open();
  void skip();

  engine::Widget& panel_;
  std::shared_ptr<Spine> array_;
  engine::Callback showResult_;
  int sound_ = 0;
};
