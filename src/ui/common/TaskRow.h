#pragma once

#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "types/TaskType.h"
#include "types/Triple.h"

namespace engine {
class Widget;
}

/// Something to do, as a row of a list shows it, and what it brings.
struct TaskRow {
  std::string icon;
  std::string title;
  std::string progress;
  std::vector<Triple> award;
  TaskState::Type state = TaskState::Got;
  std::string lock = {};  // why it can't be done yet
  engine::Callback go;    // leads to where it is done
  engine::Callback claim;
};

/// Fills a copy of `ui/common/taskRow.xml`.
void showTaskRow(engine::Widget& cell, const TaskRow& row);
