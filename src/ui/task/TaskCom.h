#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The tasks' controller.
class TaskCom : public Module {
 public:
  void openTaskView(int /*page*/ = 0) { NOT_BUILT(); }
  void openTaskCoreView() { NOT_BUILT(); }
};
