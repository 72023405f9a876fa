/*
 * Gives one view of the task tables, whatever the type. readTable picks the table and hands it to
 * a callable, so that findTaskRules and taskIdsOf needn't know which one it is. taskGroupOf then
 * tells apart the two types that share a table.
 */
#include "rules/TaskRules.h"

#include "config/TaskAchConfig.h"
#include "config/TaskCoreConfig.h"
#include "config/TaskDailyConfig.h"
#include "config/TaskMainConfig.h"
#include "config/TaskWorldAreaConfig.h"
#include "types/TaskType.h"

namespace {

/// What `read` makes of the table that a type of tasks has; an empty answer when there is none.
template <typename Read>
auto readTable(int type, const Read& read) -> decltype(read(TaskMainConfig)) {
  // The return type is taken from the main table, so the callable must give the same type for each
  // of them.
  switch (type) {
    case TaskType::Main:
      return read(TaskMainConfig);
    case TaskType::Daily:
      return read(TaskDailyConfig);
    case TaskType::Achieve:
    case TaskType::DaoHang:
      return read(TaskAchConfig);
    case TaskType::Core:
      return read(TaskCoreConfig);
    case TaskType::WorldArea:
      return read(TaskWorldAreaConfig);
    default:
      return {};
  }
}

}  // namespace

std::optional<TaskRules> findTaskRules(int type, int id) {
  return readTable(type, [id](const auto& table) -> std::optional<TaskRules> {
    const auto* row = table.find(id);
    if (!row) return {};
    // The last value is the target; a row without values has 0.
    return TaskRules{.target = row->value.empty() ? 0 : row->value.back(),
                     .jump = row->Goto,
                     .award = row->award,
                     .isEnabled = row->is_enable != 0};
  });
}

std::vector<int> taskIdsOf(int type) {
  // An unknown type gives an empty list.
  return readTable(
      type, [](const auto& table) { return std::vector<int>(table.getIds().begin(), table.getIds().end()); });
}

int taskGroupOf(int type, int id) {
  constexpr int kDaoHangRow = 10;
  if (type != TaskType::Achieve && type != TaskType::DaoHang) return type;
  const auto* row = TaskAchConfig.find(id);
  // The row decides, not the type passed in; an id without a row counts as an achievement.
  return row && row->type == kDaoHangRow ? TaskType::DaoHang : TaskType::Achieve;
}
