#include <set>

#include "config/WorldAreaConfig.h"
#include "rules/TaskRules.h"
#include "server/TaskGoals.h"
#include "support/PlayTest.h"
#include "types/TaskType.h"

namespace {

using TaskGoalsTest = PlayTest;

/// A core task that nothing counts would hold up all that follow it.
TEST_F(TaskGoalsTest, EveryTaskIsCounted) {
  std::set<std::int64_t> ofAreas;
  for (const WorldAreaConfigRow& area : WorldAreaConfig.getRows())
    ofAreas.insert(area.tasks.begin(), area.tasks.end());
  for (const int type :
       {TaskType::Main, TaskType::Daily, TaskType::Achieve, TaskType::Core, TaskType::WorldArea}) {
    for (const int task : taskIdsOf(type)) {
      if (type == TaskType::WorldArea && !ofAreas.contains(task)) continue;  // the last area asks for nothing
      EXPECT_TRUE(server::progressOf(server_.player(), type, task, server_->today()))
          << "task " << task << " of type " << type;
    }
  }
}

}  // namespace
