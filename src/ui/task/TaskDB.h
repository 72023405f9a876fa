#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "types/BoxState.h"
#include "types/TaskType.h"
#include "ui/task/ChestSlots.h"

/// The player's tasks of one `TaskType`.
struct TaskGroup {
  std::map<int, TaskRecord> accept_task;
  std::set<int> sumbit_list;  // whose reward has been taken
};

/// Rewards that the player reaches step by step, by their ids.
class StepAwards {
 public:
  void setList(const engine::Value& entries);
  /// Only of those in the list.
  void setState(int id, BoxState state);
  std::optional<BoxState> getState(int id) const;
  /// How many can be taken.
  int getRedNum() const;

 private:
  std::map<int, BoxState> states_;
};

/// The player's tasks, what he gets for doing many of them, and his cultivation chests.
class TaskDB : public Module, public ChestSlots {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- tasks ---
  /// Whether the server has told them since the login.
  bool isLoaded() const { return isLoaded_; }
  const TaskGroup& getTaskGroup(int type) const;
  TaskState::Type getTaskStatus(int type, int task) const;
  std::int64_t getTaskProgress(int type, int task) const;
  /// Whether the main task has been handed in.
  bool isFinished(int task) const { return getTaskGroup(TaskType::Main).sumbit_list.contains(task); }
  /// The one core task that the player is at.
  std::optional<TaskRecord> getCurrTaskCoreData() const;

  // --- how much waits for the player ---
  int getRedNum(int type) const;
  /// The same for a tab of the task screen.
  int getCanSubmitNum(int type) const { return type == TaskType::Main ? 0 : getRedNum(type); }
  int getTotalRedNum() const;

  // --- rewards for the day's activity, keys of `TaskActiveAwardConfig`, and for achievement points, of
  // `TaskAchAwardConfig` ---
  StepAwards boxes;
  StepAwards levels;
  /// What the daily tasks that are done count together, up to a full day.
  int getCurAct() const;

  // --- areas of the world map, which reward those who have done all their tasks ---
  /// Nothing for the area without a reward, and before the tasks are known.
  std::optional<TaskState::Type> getSlgWorldAreaState(int area) const;
  /// Whether something can be taken, in one area or anywhere.
  bool checkSlgWorldAreaRedFlag(int area) const;
  bool getSlgWorldAreaRedFlag() const { return isAreaRed_; }

 private:
  void readAll(const engine::Value& data);
  void readGroup(int group, int type, const engine::Value& lists);
  void readUpdate(int type, const engine::Value& lists);
  void updateAreas();

  std::map<int, TaskGroup> groups_;
  bool isLoaded_ = false;
  std::set<int> takenAreas_;
  bool isAreaRed_ = false;
};
