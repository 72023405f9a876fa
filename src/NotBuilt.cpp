#include "NotBuilt.h"

#include <set>
#include <string>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"

void notBuilt(const char* operation, const engine::Callback& done) {
  static std::set<std::string> logged;
  if (logged.insert(operation).second) engine::printRelease("NOT_BUILT %s", operation);
  if (done) engine::realTimeScheduler().after(0, done);
}
