#pragma once

#include <string>
#include <vector>

#include "types/TaskType.h"
#include "ui/common/TaskRow.h"

/// A daily task in its page: also those that are done, and those that aren't open yet.
struct DailyTask {
  TaskRecord task;
  std::string lock;  // what opens it

  bool operator==(const DailyTask&) const = default;
};
/// What can be taken comes first, what is done last.
std::vector<DailyTask> listDailyTasks();
TaskRow rowOf(const DailyTask& daily);

/// The accepted tasks of a group of achievements that the tables know; what can be taken comes first.
std::vector<TaskRecord> listAchievements(int type);
TaskRow rowOfAchievement(const TaskRecord& task);

/// Leads to where a task is done. The window of tasks leaves, unless that place is still closed and only says
/// so.
engine::Callback wayOutTo(const TaskRecord& task);
