/*
 * Turns the player's task records and the config tables into rows for the task window. Daily tasks
 * start from the table, so that finished and locked ones can be listed beside the accepted ones;
 * achievements start from the accepted records. Each list is sorted here, and a second function
 * then makes a row of texts, awards and callbacks from one entry. The callbacks act through
 * taskCom when the player presses, on copies of the task taken when the row was made.
 */
#include "ui/task/TaskRows.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "config/DungeonConfig.h"
#include "config/TaskAchConfig.h"
#include "config/TaskDailyConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "rules/TaskRules.h"
#include "types/AttrType.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Numbers.h"

using common_util::checkToTenThousand;

namespace {

/// What a daily task still waits for; of several conditions the last one.
std::string lockOf(const TaskDailyConfigRow& row) {
  // The checks run in the order building, stage, rank, and the first that fails gives the text. An
  // empty text means open; listDailyTasks decides by that.
  if (!Game->ccBuildingCom->checkBuildingLv(E_BUILDING_TYPE::DONGFU, static_cast<int>(row.castle_limit)))
    return stringCfgCom.contentfmt("task_lock_castle", row.castle_limit);
  if (Game->dungeonCom->getMaxPassDupId() < row.dup)
    return stringCfgCom.contentfmt("task_lock_stage", DungeonConfig.name(row.dup));
  if (Game->playerDB->getRoleLevel() < row.dh_lv)
    return stringCfgCom.contentfmt("task_lock_rank", DhConfig.name(row.dh_lv));
  return "";
}

/// Those for VIPs have no steps.
bool isForVips(int task) { return task / 100 == 2; }

}  // namespace

engine::Callback wayOutTo(const TaskRecord& task) {
  // The task is captured by value, because the record it came from can be replaced before the
  // button is pressed. The rules and the open check are looked up at the press.
  const auto go = [task] {
    const auto rules = findTaskRules(task.type, task.id);
    // A jump of exactly three entries lets the window close without asking whether a system is
    // open. Otherwise the first entry is the system's id, or 0 when there is no jump.
    const bool isThing = rules && rules->jump.size() == 3;  // whose sources show
    const int system = rules && !rules->jump.empty() ? static_cast<int>(rules->jump.front()) : 0;
    const bool isOpen = isThing || Game->gameSystemCom->checkSystemOpenBySysId(system);
    Game->taskCom->Goto(task.type, task.id);
    if (isOpen) Game->taskCom->closeView("TaskView");
  };
  return {Game->taskCom, go};
}

std::vector<DailyTask> listDailyTasks() {
  const TaskGroup& group = Game->taskDB->getTaskGroup(TaskType::Daily);
  std::vector<DailyTask> tasks;
  for (const TaskDailyConfigRow& row : TaskDailyConfig.getRows()) {
    // Rows above the player's VIP level are left out altogether, not shown as locked.
    if (row.is_enable != 1 || row.vip_lv > Game->playerDB->getVip()) continue;
    const int id = static_cast<int>(row.id);
    const std::string lock = lockOf(row);
    const auto accepted = group.accept_task.find(id);
    // An accepted record is used as the server sent it, and the lock text only goes along with it.
    if (accepted != group.accept_task.end()) {
      tasks.push_back({accepted->second, lock});
    } else if (group.sumbit_list.contains(id) || !lock.empty()) {
      // Finished and locked tasks have no accepted record, so one is made up from the table. The
      // lock decides the state: a task that is locked shows as CantGet even if it is in the
      // handed-in list. One that is neither accepted, handed in nor locked doesn't appear.
      tasks.push_back({{.id = id,
                        .type = TaskType::Daily,
                        .state = lock.empty() ? TaskState::Finish : TaskState::CantGet,
                        .progress = row.value.empty() ? 0 : row.value.back()},
                       lock});
    }
  }
  const auto place = [](const DailyTask& daily) {
    // The position in this list is the sort key: CanSubmit 0, Got 1, CantGet 2. Finish isn't in
    // it, so find returns the end and the key is 3, which puts done tasks last. Equal keys go by
    // the table's order value.
    constexpr TaskState::Type kOrder[] = {TaskState::CanSubmit, TaskState::Got, TaskState::CantGet};
    return std::pair(std::ranges::find(kOrder, daily.task.state) - std::begin(kOrder),
                     TaskDailyConfig.order(daily.task.id));
  };
  std::ranges::stable_sort(tasks, {}, place);
  return tasks;
}

TaskRow rowOf(const DailyTask& daily) {
  const TaskRecord& task = daily.task;
  // Dereferenced without a check, so the id must be in the table. listDailyTasks takes its ids
  // from there.
  const auto& row = *TaskDailyConfig.find(task.id);
  std::int64_t progress = task.progress;
  // The last entry of value is the target; an empty one gives 0.
  std::int64_t total = row.value.empty() ? 0 : row.value.back();
  if (isForVips(task.id)) {
    // The row reads (0/1) until the task can be submitted and (1/1) from then on, whatever
    // progress the record has.
    progress = task.state >= TaskState::CanSubmit ? 1 : 0;
    total = 1;
  }
  return {.icon = row.icon,
          .title = row.desc,
          .progress = engine::formatText("(%s/%d)", checkToTenThousand(progress), total),
          .award = row.award,
          .state = task.state,
          .lock = daily.lock,
          .go = wayOutTo(task),
          .claim = {Game->taskCom, [task] { Game->taskCom->reqSubmitTask(task.type, task.id); }}};
}

std::vector<TaskRecord> listAchievements(int type) {
  std::vector<TaskRecord> tasks;
  for (const auto& [id, task] : Game->taskDB->getTaskGroup(type).accept_task) {
    const auto* row = TaskAchConfig.find(id);
    // Here any value but 0 enables a row, while the daily table needs exactly 1.
    if (row && row->is_enable != 0) tasks.push_back(task);
  }
  // Sorts by the numeric value of the state, highest first, so the order of the enum matters.
  // Being stable, it leaves equal states in the map's order, by rising id.
  std::ranges::stable_sort(tasks, std::greater<>(), &TaskRecord::state);
  return tasks;
}

TaskRow rowOfAchievement(const TaskRecord& task) {
  // Needs an id that the table knows; listAchievements has already dropped the others.
  const auto& row = *TaskAchConfig.find(task.id);
  const std::int64_t total = row.value.empty() ? 0 : row.value.back();
  // The group is worked out from the id, not from task.type. DaoHang rows write their numbers in
  // full, the rest go through checkToTenThousand.
  const bool isPlain = taskGroupOf(TaskType::Achieve, task.id) == TaskType::DaoHang;
  constexpr int kReachStage = 3;
  // Gives the value put into the title. For name 3 the target is a stage, shown by its name.
  // Otherwise desc_param replaces the target unless it is 0: with a target of 50, a desc_param of
  // 7 shows 7, and 0 shows 50.
  const auto asked = [&row, total] {
    if (row.name == kReachStage) return DungeonConfig.name(total);
    return common_util::getShortString(row.desc_param == 0 ? total : row.desc_param);
  };
  const auto amount = [isPlain](std::int64_t number) {
    return isPlain ? std::to_string(number) : checkToTenThousand(number);
  };
  return {.icon = row.icon,
          .title = stringCfgCom.contentfmt(engine::formatText("task_ach_desc_%d", row.name), asked()),
          .progress = engine::formatText("(%s/%s)", amount(task.progress), amount(total)),
          .award = row.award,
          .state = task.state,
          .go = {Game->taskCom, [task] { Game->taskCom->Goto(task.type, task.id); }},
          .claim = {Game->taskCom, [id = task.id] {
                      Game->taskCom->reqSubmitTask(TaskType::Achieve,
                                                   id);  // the server has one group for both
                    }}};
}
