#pragma once

#include <memory>

#include "engine/core/Handler.h"

class BattleView;
namespace engine {
class CheckBox;
class Widget;
}  // namespace engine

/// The buttons for speed, skipping and comments, and the speed itself.
class BattleMenu : public engine::Object {
 public:
  explicit BattleMenu(BattleView& view);

  /// Slides in, unless the battle is held.
  void showPanelMenu();
  void setPanelMenuVisible(bool visible);
  /// The speed that the player chose last, as far as he may.
  void initSpeed();
  /// One of `BattleSpeed`: the slow one leaves the button as it is.
  void setSpeed(double speed);
  /// Counts down to where the battle may be skipped.
  void update(double dt);
  void playSkipBattleGuide();
  /// Whether comments show.
  void onBarrage(bool open);

 private:
  void chooseSpeed(double speed);
  void onSpeedTap();
  static void onTiaoGuo();

  BattleView& view_;
  std::shared_ptr<engine::Widget> panel_menu_;
  std::shared_ptr<engine::CheckBox> btnJiaSu_;
  std::shared_ptr<engine::Widget> btnTiaoGuo_;
  std::shared_ptr<engine::CheckBox> btnBarrage_;
  double skipCoolDown_;  // in real seconds
};
