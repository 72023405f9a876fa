#pragma once

#include <cstdint>

#include "Module.h"
#include "NotBuilt.h"

/// The themed mini-games.
class ThemeCom : public Module {
 public:
  void c2sGetOpenList() { NOT_BUILT(); }

  void openBubbleView() { NOT_BUILT(); }
  bool isOpenBubble() const { NOT_BUILT({}); }
  /// How many soap bubbles the player can blow.
  std::int64_t getBubbleNum() const { NOT_BUILT({}); }
  /// The score in the bubble game.
  std::int64_t getScore() const { NOT_BUILT({}); }
  void setScore(std::int64_t /*score*/) { NOT_BUILT(); }
};
