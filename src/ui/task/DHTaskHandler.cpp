/*
 * Lists the cultivation tasks and keeps the rank bar, the experience text and two marks in step
 * with the player's data. Two paths write to the same widgets: showRank() sets them at once from
 * PlayerDB, while showGain() starts a flight that reports its running values to writeExp() and
 * showMarks(). The constructor draws the rank and listens for later changes; init() fills the
 * list.
 */
#include "ui/task/DHTaskHandler.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/WidgetList.h"
#include "ui/role/DhAddExpEffectCtrl.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/task/TaskRows.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

// The panel is kept by reference and must outlive the handler. The effect controller gets the very
// bar that showRank() sets.
DHTaskHandler::DHTaskHandler(engine::Node& panel)
    : panel_(panel),
      gains_(std::make_shared<DhAddExpEffectCtrl>(get<Widget>(panel, "panPearls"),
                                                  get<engine::LoadingBar>(panel, "panDh/bar"),
                                                  get<Widget>(panel, "panDh/bar/pbEffect"), "dh_task")) {
  bindWidgetList(panel,
                 {{"panDh/btnRole", {this, [] { Game->playerCom->openRoleInfoUI(PlayerCom::Rank); }}}});
  // Redrawing for a gain from tasks would put the bar at its final value before showGain() could
  // move it there.
  const auto onGain = [this](const engine::Value& change) {
    const bool isExp = change["sub_type"].toInt() == E_BASE_ATTR::DH_EXP;
    if (isExp && change["source"].toInt() != E_SOURCE::TASK) showRank();  // that of tasks flies in later
  };
  engine::events().listen(GlobalEvent::ON_ROLE_ATTR_ADD, {this, onGain});
  engine::events().listen(GlobalEvent::ON_ROLE_DH_UPGRADE,
                          {this, [this](const engine::Value&) { showRank(); }});
  showRank();
}

void DHTaskHandler::init() {
  const std::vector<TaskRecord> tasks = listAchievements(TaskType::DaoHang);
  if (tasks.empty()) Game->tipMsg(stringCfgCom.content("task_none"));
  showList(get<engine::ScrollView>(panel_, "scv"), get<Widget>(panel_, "row"), tasks,
           {this, [](Widget& cell, const TaskRecord& task) { showTaskRow(cell, rowOfAchievement(task)); }});
}

// --- the way to the next rank ---

void DHTaskHandler::showRank() {
  const PlayerDB& player = *Game->playerDB;
  const auto [done, span] = player.getCurDhExpProgress();
  const bool isHighest = DhRank::isDHMax(player.getCurDHId());
  // The highest rank is full whatever its progress. The comparison also keeps a span of 0 out of
  // the division when done is 0; 30 of 120 gives 25 percent.
  const bool isFull = isHighest || done >= span;
  get<engine::LoadingBar>(panel_, "panDh/bar")
      .setPercent(isFull ? 100 : 100 * static_cast<float>(done) / static_cast<float>(span));
  writeExp(player.getDHExp(), DhRank::getDHExpLimit(player.getCurDHId()));
  showMarks(isFull);
}

// The dot follows the stored data, while the effect follows the argument, which during a flight
// comes from the running values.
void DHTaskHandler::showMarks(bool isFull) {
  showDot(get<Widget>(panel_, "panDh/btnRole/imgRed"), Game->playerDB->checkDHCanUpgrade());
  showEffect(get<Widget>(panel_, "panDh/panFull"), "dh_exp_full2", isFull);
}

void DHTaskHandler::writeExp(std::int64_t exp, std::int64_t limit) {
  // At the highest rank a fixed text replaces both numbers, so the arguments play no part.
  const bool isHighest = DhRank::isDHMax(Game->playerDB->getCurDHId());
  write(panel_, {{"panDh/txtExp", isHighest ? stringCfgCom.content("dh_lv_full")
                                            : engine::formatText("%s/%s", DhRank::getDHYearAndDay(exp),
                                                                 DhRank::getDHYearAndDay(limit))}});
}

void DHTaskHandler::showGain() {
  constexpr float kAboveMiddle = 100;
  const auto tell = [this](const DhAddExpEffectCtrl::Progress& progress) {
    writeExp(progress.exp, progress.threshold);
    // The same rule as in showRank(): reaching the threshold is enough, so 500 of 500 is full.
    showMarks(progress.threshold <= progress.exp);
  };
  const engine::Size screen = display().size;
  // On a screen of 720 by 1280 the flight begins at (360, 740).
  gains_->showGetDhExpAnim({.beWorldPos = {screen.width / 2, screen.height / 2 + kAboveMiddle},
                            .count = 12,
                            .fFlyTime = 0.4,
                            .firstShowTime = 0.1,
                            .fProgress = 0.8,
                            .fProCallBack = {this, tell}});
}
