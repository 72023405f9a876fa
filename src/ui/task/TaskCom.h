#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The tasks' controller.
class TaskCom : public Module {
 public:
  void reqAchData() { NOT_BUILT(); }
  void reqBoxData() { NOT_BUILT(); }
  void reqSlgTaskData() { NOT_BUILT(); }
  void reqSlgAwardBox(bool /*isLogin*/) { NOT_BUILT(); }

  void openTaskView(int /*page*/ = 0) { NOT_BUILT(); }
  void openTaskCoreView() { NOT_BUILT(); }
};
