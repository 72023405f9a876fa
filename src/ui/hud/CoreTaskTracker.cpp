/*
 * Shows the current core task in a panel: its name, its count and, once it is done, two effects.
 * `findTask` joins the data of the task with its config row, and both updates start from it, so a
 * closed system, a missing task and an id without a row all count as no task. `updateTaskCore`
 * ends with `updateCoreTaskNotify`, which can also be called by itself.
 */
#include "ui/hud/CoreTaskTracker.h"

#include "GameClass.h"
#include "config/TaskCoreConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Numbers.h"

using common_util::unitConvert;
using engine::get;
using engine::Widget;

namespace {

struct CoreTask {
  const TaskCoreConfigRow* row;
  std::int64_t progress;
  // The last entry of `value` is the goal. An empty `value` gives 0, so that a task with progress
  // 0 is already done.
  std::int64_t target() const { return row->value.empty() ? 0 : row->value.back(); }
  bool isDone() const { return target() <= progress; }
};

std::optional<CoreTask> findTask() {
  if (!Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::TASK_CORE)) return {};
  const auto task = Game->taskDB->getCurrTaskCoreData();
  const auto* row = task ? TaskCoreConfig.find(task->id) : nullptr;
  if (!row) return {};
  return CoreTask{row, task->progress};
}

}  // namespace

CoreTaskTracker::CoreTaskTracker(Widget& panel) : panel_(panel) {
  bindClickFunc(panel, {this, [] { Game->taskCom->openTaskCoreView(); }});
}

bool CoreTaskTracker::hasTask() { return findTask().has_value(); }

void CoreTaskTracker::updateTaskCore() {
  const auto task = findTask();
  // Without a task the panel keeps its last contents; `hasTask` tells the caller whether there is
  // anything to show.
  if (!task) return;
  const bool isDone = task->isDone();
  const std::string count =
      engine::formatText("(%s/%s)", unitConvert(task->progress), unitConvert(task->target()));
  write(panel_, {{"panText/txtTitle", task->row->name},
                 {"panText/num", count},
                 {"txtGo", stringCfgCom.content(isDone ? "task_get_reward" : "hud_go")}});
  auto& number = get<engine::Text>(panel_, "panText/num");
  setTextColor(number, colorOfEnough(isDone));
  AlignDecorator::decorate(*number.getParent(), {.d = 10}).format();
  constexpr float kScale = 0.5F;
  showEffect(get<Widget>(panel_, "animMark"), "task_mark", isDone, {.ani = "animation4", .scale = kScale});
  showEffect(get<Widget>(panel_, "animComplete"), "task_complete", isDone, {.scale = kScale});
  updateCoreTaskNotify();
}

void CoreTaskTracker::updateCoreTaskNotify() {
  constexpr int kExperienced = 7;
  const auto task = findTask();
  const bool isBeginner = !Game->ccBuildingCom->checkBuildingLv(E_BUILDING_TYPE::DONGFU, kExperienced);
  Widget& place = get<Widget>(panel_, "animNotify");
  // During a guide the place is hidden but not emptied, so its effect is still there when the
  // guide ends.
  place.setVisible(isBeginner && Game->opCom->getCurGuideId() == 0);
  const bool isPlaying = !place.getChildren().empty();
  if (isBeginner && task && !isPlaying)
    playEffect(place, "task_notify", {.ani = task->isDone() ? "02" : "01"});
}
