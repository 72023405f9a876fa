#pragma once

#include <string>

#include "ui/attendant/AttendantCom.h"
#include "ui/common/UIer.h"

/// The companion as it is now: the player's own, or that of another player. Never null.
AttendantPtr getShownCompanion(const AttendantCom::Shown& shown);

/// Base of the pages within a companion's screen. A page reads `getData()` in every part of its `redrawOn`,
/// and `Cmd::companion_list` among the triggers keeps it true:
///
///     redrawOn({{{Cmd::companion_list, Cmd::update_tool, Cmd::update_player_attr}, [this] {
///     showCosts(*getData()); }}});
///
/// It opens in the place that its host has for pages:
///
///     void AttendantCom::openBreachUI(const Shown& shown, engine::Node& host) {
///       std::make_shared<BreachPage>(shown)->addToPage(host);
///     }
class CompanionPage : public UIer {
 public:
  using Shown = AttendantCom::Shown;
  CompanionPage(const std::string& className, const std::string& layout, Shown shown);

  /// Turns to another companion of the same player.
  virtual void setAttendantId(int tid);
  int getAttendantId() const { return shown_.tid; }

 protected:
  AttendantPtr getData() const { return getShownCompanion(shown_); }
  /// Another player's companion is there to be looked at: no buttons, prices or marks.
  bool isOther() const { return shown_.isOther; }

 private:
  Shown shown_;
};
