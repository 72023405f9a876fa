#pragma once

#include <cstdint>

/// Groups of tasks, each with a table of its own. The server counts DaoHang tasks among the achievements.
namespace TaskType {
enum Type {
  Main = 0,
  Daily = 1,
  Achieve = 2,
  DaoHang = 3,
  Core = 6,
  WorldArea = 7,
  SlgAward = 10999,  // no tasks, only the chests' tab
};
}  // namespace TaskType

/// How a task stands, as the server counts.
namespace TaskState {
enum Type {
  CantGet = -1,
  CanGet = 1,
  Got = 2,        // under way
  CanSubmit = 3,  // its reward can be taken
  Finish = 4,
};
}  // namespace TaskState

/// A task that the player has accepted.
struct TaskRecord {
  int id = 0;  // of the table that belongs to its type
  int type = 0;
  TaskState::Type state = TaskState::Got;
  std::int64_t progress = 0;

  bool operator==(const TaskRecord&) const = default;
};
