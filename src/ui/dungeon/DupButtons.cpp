/*
 * Fills a row of shortcut buttons, each leading to another screen, and decides which of them
 * appear. The constructor binds the clicks once; show() may then be called as often as the state
 * behind the buttons changes. It asks showAwards(), showGift() and showTask() whether their
 * buttons belong in the row, and these also set the red dots and texts on the way. Nothing here
 * listens for events, so the row is as fresh as the last show().
 */
#include "ui/dungeon/DupButtons.h"

#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "config/TaskMainConfig.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/SystemButton.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/task/TaskCom.h"
#include "util/common_util/Rows.h"

using engine::get;
using engine::Widget;

DupButtons::DupButtons(engine::Node& row) : row_(row) {
  // The task is looked up at the click, not when the button is bound, so the button follows the
  // main task as it moves on. With no task a click does nothing.
  const auto openTask = [] {
    if (const auto task = Game->taskCom->getFrontMainTask()) {
      Game->taskCom->openSystemPreview(task->id, task->type);
    }
  };
  bindWidgetList(row, {
                          {"panBtn1/btnYongchuang", {this, [] { Game->dungeonCom->openYonchuangView(); }}},
                          {"panBtn2/btnSkin", {this, [] { Game->dungeonCom->openPomeliSkinView(); }}},
                          {"panBtn3/btnPower", {this, [] { Game->dungeonCom->openPowerManualView(); }}},
                          {"panBtn4/btnGift", {this, [] { Game->rcgCom->openFrcgView(); }}},
                          {"panBtn5/btnOpenFunc", {this, openTask}},
                      });
  bindSystem(get<Widget>(row, "panBtn6/btnLiuDao"), Jump{E_SYSTEM_ID::LIU_DAO});
  bindSystem(get<Widget>(row, "panBtn7/btnSanJie"), Jump{E_SYSTEM_ID::SAN_JIE});
}

void DupButtons::show() {
  const GameSystemCom& systems = *Game->gameSystemCom;
  get<Widget>(row_, "panBtn2/btnSkin/panRed").setVisible(DungeonCom::hasSkinNews());
  // The order of entries is the order handed to the layout, and panBtn4 comes before panBtn3 on
  // purpose of that order, not by number. The helpers run while the array is built, so the dots of
  // awards and gifts are set even if their buttons end up hidden.
  const struct {
    const char* button;
    bool isShown;
  } buttons[] = {
      {"panBtn1", showAwards()},
      {"panBtn2", true},
      {"panBtn4", showGift()},
      {"panBtn3", true},
      {"panBtn5", showTask()},
      {"panBtn6", systems.isOpenBySystemId(E_SYSTEM_ID::LIU_DAO)},
      {"panBtn7", systems.isOpenBySystemId(E_SYSTEM_ID::SAN_JIE)},
  };
  std::vector<engine::Node*> visible;
  for (const auto& [path, isShown] : buttons) {
    auto& button = get<Widget>(row_, path);
    button.setVisible(isShown);
    // Hidden panels are left out of the layout, so they take no room: without panBtn1 and panBtn4
    // the row begins with panBtn2 and panBtn3.
    if (isShown) visible.push_back(&button);
  }
  constexpr float kGap = 14;
  common_util::compose_widgets_leftAlign(visible, row_, {.gap = kGap});
}

/// Until all have been taken.
bool DupButtons::showAwards() {
  const auto awards = Game->actCom->getDB().getActData(DungeonCom::kAwardActivity);
  const auto has = [&](ActState::Type state) {
    return std::ranges::count(awards, state, &ActContent::state) > 0;
  };
  get<Widget>(row_, "panBtn1/btnYongchuang/panRed").setVisible(has(ActState::CanSubmit));
  // An empty list gives false, so the button also hides when there are no awards. Two finished
  // awards and one that can be submitted show it with a dot; three finished ones hide it.
  return std::ranges::any_of(awards, [](const ActContent& award) { return award.state != ActState::Finish; });
}

bool DupButtons::showGift() {
  get<Widget>(row_, "panBtn4/btnGift/panRed")
      .setVisible(Game->rcgCom->getRedNum() > 0 || Game->rcgCom->getFRcgRed());
  return Game->rcgCom->isOpenFrcg() && Game->rcgCom->getGiftVipLv() &&
         Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::FIRST_CHARGE);
}

/// What the main task leads to.
bool DupButtons::showTask() {
  const auto task = Game->taskCom->getFrontMainTask();
  // Leaves before the button is touched, so it keeps its former texts while hidden.
  if (!task) return false;
  const GameSystemData system =
      Game->gameSystemCom->getGameSystemData(static_cast<int>(TaskMainConfig.system_ID(task->id)));
  auto& button = get<Widget>(row_, "panBtn5/btnOpenFunc");
  write(button, {{"txtName", system.name}, {"txtDupId", TaskMainConfig.name(task->id)}});
  fitIconSize(get<engine::ImageView>(button, "img"), system.icon);
  get<Widget>(button, "panRed").setVisible(task->state == TaskState::CanSubmit);
  return true;
}
