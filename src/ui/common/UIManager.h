#pragma once

#include <string_view>

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The registry of open screens.
class UIManager : public Module {
 public:
  /// Hands command and data once to every open screen.
  void notify(const engine::Value& /*command*/, const engine::Value& /*data*/) { NOT_BUILT(); }
  bool isOpen(std::string_view /*screen*/) const { NOT_BUILT({}); }
  /// Whether the screen is in front of all others.
  bool isShow(std::string_view /*screen*/) const { NOT_BUILT({}); }
  /// Closes all screens, or those above one. The few that the game can't do without stay.
  void closeAllView() { NOT_BUILT(); }
  void closeTopViewUntilViewShow(std::string_view /*screen*/) { NOT_BUILT(); }
  /// Closes the newest pop-up screen and answers how many are left.
  int popShowUILayer2() { NOT_BUILT({}); }
};
