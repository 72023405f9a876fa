#pragma once

#include <optional>

#include "Module.h"
#include "NotBuilt.h"

/// How a task stands, as the server counts.
namespace TaskState {
enum Type {
  CantGet = -1,
  CanGet = 1,
  Got = 2,
  CanSubmit = 3,
  Finish = 4,
};
}  // namespace TaskState

/// A task that the player has accepted.
struct TaskRecord {
  int id = 0;  // of the table that belongs to its type
  int type = 0;
  TaskState::Type state = TaskState::Got;
};

/// The tasks' controller.
class TaskCom : public Module {
 public:
  void reqAchData() { NOT_BUILT(); }
  void reqBoxData() { NOT_BUILT(); }
  void reqSlgTaskData() { NOT_BUILT(); }
  void reqSlgAwardBox(bool /*isLogin*/) { NOT_BUILT(); }

  /// The main task that the player is at.
  std::optional<TaskRecord> getFrontMainTask() const { NOT_BUILT({}); }

  void openTaskView(int /*page*/ = 0) { NOT_BUILT(); }
  void openTaskCoreView() { NOT_BUILT(); }
  /// Tells of the system that the task opens.
  void openSystemPreview(int /*task*/, int /*type*/) { NOT_BUILT(); }
};
