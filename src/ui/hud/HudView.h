#pragma once

#include "types/HudType.h"
#include "types/Triple.h"
#include "ui/common/ChatTicker.h"
#include "ui/common/UIer.h"
#include "ui/hud/CoreTaskTracker.h"
#include "ui/hud/FuncList.h"
#include "ui/hud/HudEntries.h"
#include "ui/hud/HudEvents.h"
#include "ui/hud/HudGains.h"
#include "ui/hud/HudTopBar.h"
#include "ui/hud/TeamList.h"

/// What lies over the home view and the world map: who the player is, what he has, and the ways to all
/// features. Each of its parts is a class of its own; here stands which of them show, and what draws them
/// anew.
class HudView : public UIer {
 public:
  HudView();
  void addToScene(int z = UIZorder::Hud) { UIer::addToScene(z); }

  // --- what shows: groups of widgets, as the mode says, once their features are open ---
  bool checkVisible(E_HUD_NODE::Type group) const;
  void changeShowType(E_HUD_VIEW_TYPE::Type type);
  /// Keeps the mode that `popdShowType` goes back to.
  void pushdShowType(E_HUD_VIEW_TYPE::Type type);
  void popdShowType() { changeShowType(preViewType_); }
  void handleButtonVisible();
  /// From their layout, for whoever changes it.
  void rebuildMapControls();
  /// "top" or "bottom".
  void hide(const std::string& part);

  /// Where a gain flies to; null for those that have no place here.
  engine::Widget* getWidget(const Triple& gain) const;
  const HudGains& gains() const { return gains_; }

 protected:
  void onEnter() override;
  void refresh() override;
  void notify(const engine::Value& command, const engine::Value& data) override;
  void onPause() override;
  void onResume() override;

 private:
  void listen();
  /// Held back, what the HUD is told of waits. It does while another screen lies above, and until the player
  /// is logged in again.
  void holdBack(bool held);
  void catchUp();
  void showMapControls();
  void showTeams();
  void showTask();
  void showTimeActivity();
  void showFunctions();
  void onRankUp();
  void onExpGained(const engine::Value& gain);
  void flyItemsIn(const engine::Value& gain);
  void lockScreen(const engine::Value& lock);
  static void reportRole();

  engine::Widget& hud_;  // the layout, which the parts below share
  HudTopBar top_;
  HudGains gains_;
  HudEntries entries_;
  HudEvents events_;
  TeamList teams_;
  FuncList functions_;
  CoreTaskTracker task_;
  ChatTicker chat_;

  E_HUD_VIEW_TYPE::Type viewType_ = E_HUD_VIEW_TYPE::MainView;
  E_HUD_VIEW_TYPE::Type preViewType_ = E_HUD_VIEW_TYPE::MainView;
  bool isCovered_ = false;
  bool isHeldBack_ = false;
  bool isTaskDue_ = false;
  int lockTip_ = 0;
};
