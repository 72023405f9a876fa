/*
 * Sends the task and chest requests, passes answers and pushes to the task store and tells the HUD
 * and the screens of changes. The constructor sets up these chains and the listeners for global
 * events. What the controller keeps itself is short-lived: the chest that a request is about, an
 * offer not yet shown and the last red mark. The chests also need update(), since they become
 * complete by the clock and not by a message.
 */
#include "ui/task/TaskCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TaskAchAwardConfig.h"
#include "config/TaskActiveAwardConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/EventDispatcher.h"
#include "lib/PendingRequests.h"
#include "lib/protocol/Commands.h"
#include "rules/TaskRules.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/UIManager.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Nodes.h"
#include "util/common_util/Sound.h"

using engine::Value;

static const GameModule taskComModule("ui.task.TaskCom", &GameClass::taskCom);
static const SystemEntry taskComSystems[] = {
    {E_SYSTEM_TYPE::TASK,
     {.open = [](int page) { Game->taskCom->openTaskView(page); },
      .closesOthers = true,
      .waiting = [] { return Game->taskDB->getTotalRedNum(); }}},
    {E_SYSTEM_TYPE::DAOHANGTASK, {.open = [](int) { Game->taskCom->openTaskView(); }}},
    {E_SYSTEM_TYPE::TASK_CORE, {.open = [](int) { Game->taskCom->openTaskCoreView(); }}},
    {E_SYSTEM_TYPE::SLG_AWARD_BOX, {.open = [](int) { Game->taskCom->openTaskView(4); }}},
};

TaskCom::TaskCom() {
  const Step tellChange([this] { this->tellChange(); });
  const Step apply = applyTo(&GameClass::taskDB);
  commands({
      {Cmd::task_list, {callback()}},
      {Cmd::submit_task, {[this](const Reply& reply) { onSubmitted(reply); }, unlessRefused(callback())}},
      {Cmd::activity_box,
       {[](const Reply& reply) {
          // The id is taken from the request that was sent. The store is changed ahead of
          // tellChange, so that a refreshed screen finds the new state.
          Game->taskDB->boxes.setState(reply.sent["id"].toInt<int>(), BoxState::Got);
        },
        tellChange}},
      {Cmd::achieve_level,
       {[](const Reply& reply) {
          Game->taskDB->levels.setState(reply.sent["id"].toInt<int>(), BoxState::Got);
        },
        tellChange}},
      {Cmd::open_chest, {always([this] { openingChest_.reset(); })}},
      {Cmd::move_chest, {toast("slg_award_box_tips8")}},
  });
  // The two chest pushes don't end in tellChange; update() tells the HUD when they change the red
  // mark.
  pushes({
      {Cmd::task_list, {apply, tellChange}},
      {Cmd::update_task, {apply, tellChange}},
      {Cmd::activity_boxes, {apply, tellChange}},
      {Cmd::achieve_levels, {apply, tellChange}},
      {Cmd::gift_pack, {[this](const Reply& push) {
         // A newer offer takes the place of one still waiting.
         giftPack_ = push.data["act_con_id"].toInt<int>();
         tryHandleSSGiftPack();
       }}},
      {Cmd::chest_value, {apply}},
      {Cmd::chest_list, {apply}},
  });
  const auto onSystemOpen = [this](const Value& system) {
    // A newly opened system may be one that opens a slot, so the list is asked for again.
    if (std::ranges::count(SYS_TO_SLG_AWARD_BOX, system.toInt<int>()) > 0) reqSlgAwardBox(false);
  };
  const auto onGain = [this](const Value& gain) {
    // The gains must come while openingChest_ is set, since the answer to open_chest clears it. It
    // also supplies the template for the animation.
    if (gain["source"].toInt() != E_SOURCE::SLG_AWARD_BOX || !openingChest_) return;
    openSlgAwardBoxOpenAnim(*openingChest_, gainsOf(gain["gain_list"]));
  };
  engine::events().listen(GlobalEvent::ON_SYSTEM_OPEN, {this, onSystemOpen});
  engine::events().listen(GlobalEvent::GAIN_AWARD_11111, {this, onGain});
  scheduleUpdate(1);
}

void TaskCom::clear() {
  // The timer needs no reset: reqOPSlgAwardBox() refuses only while it runs and openingChest_ is
  // set.
  openingChest_.reset();
  giftPack_.reset();
  isChestRed_ = false;
}

void TaskCom::tellChange() {
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "task");
  refreshView();
}

// --- tasks ---

void TaskCom::reqSubmitTask(int type, int task, Done done) {
  request(Cmd::submit_task, {type, task}, std::move(done));
}

void TaskCom::onSubmitted(const Reply& reply) {
  const int type = reply.sent["type"].toInt<int>();
  // Only main tasks are announced as an event, built from the request's id and the state Finish;
  // the sound is played for all types.
  if (type == TaskType::Main) {
    Game->dispatchCustomEvent(
        GlobalEvent::ON_TASK_EVENT,
        Value::record({{"id", reply.sent["id"]}, {"type", type}, {"state", TaskState::Finish}}));
  }
  common_util::playSoundByConfig("all>quest_end");
}

std::optional<TaskRecord> TaskCom::getFrontMainTask() const {
  const auto& tasks = Game->taskDB->getTaskGroup(TaskType::Main).accept_task;
  return tasks.empty() ? std::optional<TaskRecord>() : tasks.begin()->second;
}

// The core tasks run in ascending order of id. With 12 as the current one, 11 is done, 13 isn't,
// and 12 is once it can be submitted. No current task means that all are done, which is why the
// store must be loaded before that is concluded.
bool TaskCom::isDone(int task) const {
  if (!Game->taskDB->isLoaded() || !Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::TASK_CORE))
    return false;
  const auto current = Game->taskDB->getCurrTaskCoreData();
  if (!current) return true;
  return current->id == task ? current->state == TaskState::CanSubmit : task < current->id;
}

// Only the state Got counts, so a current task that can be submitted is done and no longer being
// worked on.
bool TaskCom::isDoing(int task) const {
  return Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::TASK_CORE) &&
         Game->taskDB->getTaskStatus(TaskType::Core, task) == TaskState::Got;
}

std::int64_t TaskCom::getAchPoint() const { return Game->currencyDB->getAchieve(); }

// Relies on rows in ascending order of score. With rows of 100, 200 and 300, 150 points give 200.
// Exactly 200 points also give 200 until that reward is taken, then 300. Beyond the last row its
// score stays the answer.
std::int64_t TaskCom::getCurStageAch() const {
  const auto& rows = TaskAchAwardConfig.getRows();
  if (rows.empty()) return 0;
  auto level = std::ranges::find_if(rows, [this](const auto& row) { return row.score >= getAchPoint(); });
  if (level == rows.end()) return rows.back().score;
  const bool isTaken = Game->taskDB->levels.getState(static_cast<int>(level->id)) == BoxState::Got;
  if (isTaken && level + 1 != rows.end()) ++level;
  return level->score;
}

void TaskCom::Goto(int type, int task) const {
  // A task without rules leads nowhere, and nothing happens.
  if (const auto rules = findTaskRules(type, task)) Game->gameSystemCom->Goto(rules->jump);
}

void TaskCom::openActRewardView(int box) {
  // Whether the box can be taken is settled when the view opens; the callback only sends the
  // request.
  Game->tinyCom->openBoxView({.lst = TaskActiveAwardConfig.award(box),
                              .callback = {this, [this, box] { reqGetBox(box); }},
                              .bEnabled = Game->taskDB->boxes.getState(box) == BoxState::CanGet});
}

// --- cultivation chests ---

void TaskCom::reqSlgAwardBox(bool withValue) {
  if (withValue) request(Cmd::chest_value, {0});
  request(Cmd::chest_list, {0});
}

/// What a late answer brings is still presented.
void TaskCom::reqOPSlgAwardBox(std::int64_t chest, int tid, ChestAction action) {
  // Both conditions are needed. An answer clears openingChest_ and frees the way at once, though
  // the timer still runs; without an answer the end of the timer does.
  if (openingChest_ && chestAnswer_.isRunning()) return;
  openingChest_ = tid;
  // The callback is empty because the timer serves only for isRunning().
  chestAnswer_ = engine::realTimeScheduler().after(PendingRequests::kLatestAnswer, {this, [] {}});
  request(Cmd::open_chest, {chest, static_cast<int>(action)});
}

/// For players of a high VIP level the server begins to open chests by itself.
void TaskCom::update(double /*dt*/) {
  constexpr int kVipWhoseChestsOpen = 123;
  // The list is asked for at each update as long as a chest waits and none is opening; the answer
  // that shows one opening ends this.
  if (Game->taskDB->isSlgAwardBoxIdle() &&
      Game->playerDB->getVip() >= SystemParamConfig.value(kVipWhoseChestsOpen).toInt()) {
    reqSlgAwardBox(false);
  }
  const bool isRed = Game->taskDB->getSlgAwardBoxRedFlag();
  // Only a change is announced. The new value is stored before the events go out, so the next
  // update compares with what was told last.
  if (isRed == isChestRed_) return;
  isChestRed_ = isRed;
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "task");
  Game->dispatchCustomEvent(GlobalEvent::SLG_AWARD_BOX_RED_CHANGE);
  Game->notify(GlobalEvent::SLG_AWARD_BOX_RED_CHANGE);
}

// --- an offer that waits until nothing lies over it ---

void TaskCom::tryHandleSSGiftPack() {
  constexpr double kPause = 0.3;
  static constexpr const char* kRewardScreens[] = {"DivtGetRewardsUI", "GetGoodsView", "GetNewTalismanUI",
                                                   "TavernUI", "recruitSucceedUI"};
  const auto show = [this] {
    // The offer may have gone during the pause, through clear() or because an earlier call has
    // shown it.
    if (!giftPack_) return;
    const auto isOpen = [](const char* screen) { return Game->uiManager->isOpen(screen); };
    if (const auto* const open = std::ranges::find_if(kRewardScreens, isOpen);
        open != std::end(kRewardScreens)) {
      engine::printInfo("an offer waits for %s to close", *open);
      // The offer stays stored, and the closing of this screen starts the whole check again, pause
      // included. So if two of the screens are open, it waits for one after the other.
      return Game->uiManager->pushCloseCmd({this, [this] { tryHandleSSGiftPack(); }}, *open);
    }
    const auto* row = ActivityContentConfig.find(*giftPack_);
    // Cleared before the row is judged, so an offer without a row or text is dropped and not tried
    // again.
    giftPack_.reset();
    if (!row || row->desc2.empty()) return;
    // The activity's number is copied, since the dialog is answered after this function has
    // returned.
    const auto accept = [activity = static_cast<int>(row->activity_id)] {
      Game->actCom->openActById(activity);
    };
    Game->tinyCom->showModalDialog(
        {.content = row->desc2, .callback1 = {this, [] {}}, .callback2 = {this, accept}});
  };
  common_util::doSthDelay(kPause, {this, show});
}
