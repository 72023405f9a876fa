#pragma once

#include "ui/common/UIer.h"

/// A screen for members of a league. Once the player is in none it closes, also when he learns of it during a
/// battle.
class MemberScreen : public UIer {
 public:
  explicit MemberScreen(std::string className);

  void redraw(const engine::Value& trigger) override;

 protected:
  void onEnter() override;

 private:
  void leaveOutside();
};
