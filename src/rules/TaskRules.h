#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "types/Triple.h"

/// What the tables say about a task of any type.
struct TaskRules {
  std::int64_t target = 0;
  std::vector<std::int64_t> jump;  // the way to where it is done
  std::vector<Triple> award;
  bool isEnabled = true;
};

/// Nothing when the table has no such row. The type is a `TaskType`.
std::optional<TaskRules> findTaskRules(int type, int id);
/// All that its table has, in their order.
std::vector<int> taskIdsOf(int type);

/// The group of a task: achievements and DaoHang tasks share their table and their type on the server.
int taskGroupOf(int type, int id);
