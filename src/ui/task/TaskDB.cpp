/*
 * Keeps the client's picture of the player's tasks, step rewards and world-map areas, as server
 * messages bring it through onProtocol. A full task list rebuilds the groups and marks them
 * loaded; later updates patch them and are dropped until that has happened. Area states aren't
 * stored: they are worked out from the WorldArea tasks and the set of areas already taken. What is
 * kept for areas is a single red flag, recomputed when either source changes and announced when it
 * flips. Counts for badges are computed on demand from the same groups.
 */
#include "ui/task/TaskDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/TaskDailyConfig.h"
#include "config/WorldAreaConfig.h"
#include "data/GameSystemCom.h"
#include "lib/protocol/Commands.h"
#include "rules/TaskRules.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/task/TaskCom.h"

using engine::Value;

static const GameModule taskDBModule("ui.task.TaskDB", &GameClass::taskDB);

namespace {

// getSlgWorldAreaState gives nothing for this area even if the table has a row for it, so
// updateAreas passes over it too.
constexpr int kAreaWithoutReward = 7;

// A task without rules counts as enabled; only rules that are found can switch one off.
bool isEnabled(int type, int task) {
  const auto rules = findTaskRules(type, task);
  return !rules || rules->isEnabled;
}

TaskRecord parseTask(const Value& entry, int type) {
  // The type comes from the caller, not from the entry, so a record carries whatever type it was
  // parsed under.
  return {.id = entry["id"].toInt<int>(),
          .type = type,
          .state = entry["state"].toEnum(TaskState::CanGet, TaskState::Finish, TaskState::CantGet),
          .progress = entry["progress"].toInt()};
}

}  // namespace

// --- rewards by steps ---

void StepAwards::setList(const Value& entries) {
  // The new list replaces the old one whole: an id that is missing from it is gone afterwards, and
  // setState can't bring it back.
  states_.clear();
  for (const Value& entry : entries.items()) {
    states_[entry["id"].toInt<int>()] = boxStateOf(entry["state"]);
  }
}

void StepAwards::setState(int id, BoxState state) {
  if (const auto found = states_.find(id); found != states_.end()) found->second = state;
}

std::optional<BoxState> StepAwards::getState(int id) const {
  const auto found = states_.find(id);
  return found == states_.end() ? std::optional<BoxState>() : found->second;
}

int StepAwards::getRedNum() const {
  return static_cast<int>(
      std::ranges::count_if(states_, [](const auto& award) { return award.second == BoxState::CanGet; }));
}

// --- what the server says ---

void TaskDB::clear() {
  // The red flag drops here without the event that updateAreas sends. The next updateAreas
  // compares with false, so it announces the flag again only if something is to be taken.
  clearChests();
  boxes = {};
  levels = {};
  groups_.clear();
  isLoaded_ = false;
  takenAreas_.clear();
  isAreaRed_ = false;
}

void TaskDB::onProtocol(int command, const Value& data) {
  switch (command) {
    case Cmd::task_list:
      readAll(data);
      break;
    case Cmd::update_task:
      readUpdate(data["type"].toInt<int>(), data["task"]);
      break;
    case Cmd::activity_boxes:
      boxes.setList(data["info"]);
      break;
    case Cmd::achieve_levels:
      levels.setList(data["info"]);
      break;
    case Cmd::chest_value:
      setSlgAwardBoxValue(data["value"].toInt());
      break;
    case Cmd::chest_list:
      setSlgAwardBoxList(data["culti_chest"]);
      break;
    case Cmd::area_awards:
      // The message holds all taken areas, hence the clearing first. If it arrives before the
      // tasks, updateAreas does nothing yet, and the set waits for readAll to evaluate it.
      takenAreas_.clear();
      for (const Value& area : data["area_award_got"].items()) takenAreas_.insert(area.toInt<int>());
      updateAreas();
      break;
    default:
      break;
  }
}

void TaskDB::readAll(const Value& data) {
  groups_.clear();
  // Must be set before updateAreas below, which returns at once while the tasks aren't loaded.
  isLoaded_ = true;
  readGroup(TaskType::Main, TaskType::Main, data["task_main"]);
  readGroup(TaskType::Daily, TaskType::Daily, data["task_daily"]);
  readGroup(TaskType::Achieve, TaskType::Achieve, data["task_ach"]);
  // The same list is read a second time. taskGroupOf gives each id one group, so an entry of the
  // shared list lands either under Achieve or under DaoHang, not under both.
  readGroup(TaskType::DaoHang, TaskType::Achieve, data["task_ach"]);
  readGroup(TaskType::Core, TaskType::Core, data["task_core"]);
  readGroup(TaskType::WorldArea, TaskType::WorldArea, data["task_world_area"]);
  updateAreas();
}

/// Takes those of the group out of a list that two may share.
void TaskDB::readGroup(int group, int type, const Value& lists) {
  // The group is looked up by the list's type, but the rules by the group the task ends in.
  const auto belongs = [=](int task) { return taskGroupOf(type, task) == group && isEnabled(group, task); };
  // This creates the group even when its lists are empty. readUpdate depends on it, since it
  // ignores a type that has no group.
  TaskGroup& tasks = groups_[group];
  for (const Value& entry : lists["accept_task"].items()) {
    const TaskRecord task = parseTask(entry, group);
    if (belongs(task.id)) tasks.accept_task[task.id] = task;
  }
  for (const Value& entry : lists["sumbit_list"].items()) {
    if (belongs(entry.toInt<int>())) tasks.sumbit_list.insert(entry.toInt<int>());
  }
}

/// Of main and core tasks the list is all that the player has now; of the others what has changed.
void TaskDB::readUpdate(int type, const Value& lists) {
  if (!isLoaded_ || !groups_.contains(type)) return;
  // These two lists are complete, so a task that is no longer named has to go. For other types a
  // missing task just hasn't changed, and clearing would lose it.
  if (type == TaskType::Main || type == TaskType::Core) groups_[type].accept_task.clear();
  for (const Value& entry : lists["sumbit_list"].items()) {
    const int task = entry.toInt<int>();
    // The group is chosen for each task, so one update of achievements can change both groups that
    // share the server's list.
    TaskGroup& group = groups_[taskGroupOf(type, task)];
    // The task moves from accepted to handed in. If it stayed accepted as CanSubmit, getRedNum
    // would go on counting it.
    group.accept_task.erase(task);
    group.sumbit_list.insert(task);
  }
  for (const Value& entry : lists["accept_task"].items()) {
    const TaskRecord task = parseTask(entry, type);
    groups_[taskGroupOf(type, task.id)].accept_task[task.id] = task;
  }
  if (type == TaskType::WorldArea) updateAreas();
}

// --- tasks ---

const TaskGroup& TaskDB::getTaskGroup(int type) const {
  // Callers can loop over an unknown group without a check. A reference to a real group holds only
  // until readAll or clear empties the map, so don't keep it across messages.
  static const TaskGroup none;
  const auto found = groups_.find(type);
  return found == groups_.end() ? none : found->second;
}

TaskState::Type TaskDB::getTaskStatus(int type, int task) const {
  const TaskGroup& group = getTaskGroup(type);
  // Handed in wins over accepted, should a task be in both. One that is in neither gives CantGet.
  if (group.sumbit_list.contains(task)) return TaskState::Finish;
  const auto found = group.accept_task.find(task);
  return found == group.accept_task.end() ? TaskState::CantGet : found->second.state;
}

std::int64_t TaskDB::getTaskProgress(int type, int task) const {
  const TaskGroup& group = getTaskGroup(type);
  // A task that is handed in has no record with progress any more, so its target is reported as
  // reached. Without rules this is the target of a default TaskRules.
  if (group.sumbit_list.contains(task)) return findTaskRules(type, task).value_or(TaskRules{}).target;
  const auto found = group.accept_task.find(task);
  return found == group.accept_task.end() ? 0 : found->second.progress;
}

std::optional<TaskRecord> TaskDB::getCurrTaskCoreData() const {
  // Should there be several, the map's order makes it the one with the lowest id.
  const auto& tasks = getTaskGroup(TaskType::Core).accept_task;
  return tasks.empty() ? std::optional<TaskRecord>() : tasks.begin()->second;
}

// --- how much waits for the player ---

int TaskDB::getRedNum(int type) const {
  if (type == TaskType::DaoHang && !Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::DAOHANGTASK))
    return 0;
  return static_cast<int>(std::ranges::count_if(getTaskGroup(type).accept_task, [](const auto& task) {
    return task.second.state == TaskState::CanSubmit;
  }));
}

// Main, core and world-area tasks are left out, and the chests add one at most. With 2 daily
// tasks, 1 achievement, 3 activity boxes and a red chest flag the total is 7.
int TaskDB::getTotalRedNum() const {
  return getRedNum(TaskType::Daily) + getRedNum(TaskType::Achieve) + getRedNum(TaskType::DaoHang) +
         boxes.getRedNum() + levels.getRedNum() + (getSlgAwardBoxRedFlag() ? 1 : 0);
}

int TaskDB::getCurAct() const {
  std::int64_t score = 0;
  for (const int task : getTaskGroup(TaskType::Daily).sumbit_list) score += TaskDailyConfig.score(task);
  // Capped in 64 bits before it is narrowed to int. If a full day were 100, scores of 70 and 50
  // would give 100, not 120.
  return static_cast<int>(std::min<std::int64_t>(score, TaskCom::getTotalAct()));
}

// --- areas of the world map ---

std::optional<TaskState::Type> TaskDB::getSlgWorldAreaState(int area) const {
  const auto* row = WorldAreaConfig.find(area);
  if (!isLoaded_ || !row || area == kAreaWithoutReward) return {};
  // Checked before the tasks, since an area whose reward is taken stays finished whatever they
  // say.
  if (takenAreas_.contains(area)) return TaskState::Finish;
  // The comparison goes by the numeric order of TaskState, so reordering that enum changes which
  // areas count as done. An area with an empty task list counts as done, because all_of is true
  // for nothing.
  const bool isDone = std::ranges::all_of(row->tasks, [this](std::int64_t task) {
    return getTaskStatus(TaskType::WorldArea, static_cast<int>(task)) >= TaskState::CanSubmit;
  });
  return isDone ? TaskState::CanSubmit : TaskState::Got;
}

bool TaskDB::checkSlgWorldAreaRedFlag(int area) const {
  const auto* row = WorldAreaConfig.find(area);
  if (!row) return false;
  // Either the area's own reward or that of a single task in it is enough.
  return getSlgWorldAreaState(area) == TaskState::CanSubmit ||
         std::ranges::any_of(row->tasks, [this](std::int64_t task) {
           return getTaskStatus(TaskType::WorldArea, static_cast<int>(task)) == TaskState::CanSubmit;
         });
}

void TaskDB::updateAreas() {
  if (!isLoaded_) return;
  const bool isRed = std::ranges::any_of(WorldAreaConfig.getIds(), [this](std::int64_t id) {
    const int area = static_cast<int>(id);
    const auto state = getSlgWorldAreaState(area);
    // The first test is needed: an empty optional also differs from Finish, and would let through
    // an area that has no state. Areas already taken are skipped, even if one of their tasks can
    // be submitted.
    return state && state != TaskState::Finish && checkSlgWorldAreaRedFlag(area);
  });
  if (isRed == isAreaRed_) return;
  // Stored before the event goes out, so a listener that asks getSlgWorldAreaRedFlag already gets
  // the new value.
  isAreaRed_ = isRed;
  Game->notify(GlobalEvent::SLG_WORLD_AREA_TASK_RED_CHANGE, isRed);
}
