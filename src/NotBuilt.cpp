/*
 * Answers for operations whose feature comes later: with a line in the log, for some a toast, and
 * the release of whoever waits.
 */
#include "NotBuilt.h"

#include <set>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"

namespace {

/// By their names: `openShopUI`, `jumpToBuilding`.
bool leadsThePlayer(std::string_view operation) {
  return operation.find("::open") != std::string_view::npos ||
         operation.find("::jump") != std::string_view::npos;
}

}  // namespace

void notBuilt(const char* operation, const engine::Callback& done) {
  static std::set<std::string> logged;
  if (logged.insert(operation).second) engine::printRelease("NOT_BUILT %s", operation);
  // `tipMsg` uses `pfmMgr` unchecked, so both pointers are tested here for calls that come before
  // they are set.
  if (Game && Game->pfmMgr && leadsThePlayer(operation))
    Game->tipMsg(stringCfgCom.content("common_not_open"));
  if (done) engine::realTimeScheduler().after(0, done);
}
