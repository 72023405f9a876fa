#pragma once

#include "engine/core/Object.h"

namespace engine {
class Widget;
}

/// The buttons in the HUD's lower part, which lead into the main features.
class HudEntries : public engine::Object {
 public:
  explicit HudEntries(engine::Widget& bottom);

  /// Those at the sides hide where there is no room for them, and most of them until their feature is open.
  void showOpen(bool hasSides);
  /// Into the world map, or out of it again.
  void updateSlgEnterBtn(bool isOverMap);
  /// The stage that comes next.
  void refreshPassDupNum();
  /// Somebody has given the player many flowers.
  void updatePanFlowerSpine();

 private:
  engine::Widget& bottom_;
};
