/*
 * Follows the ways to game systems that the config tables name and checks that they lead to a
 * screen. The ways are first gathered from the tables into one map, with one entry per system;
 * then each is jumped to as a player far into the game, and the VIEW_OPEN_EVENT events tell
 * whether a real screen or just a tip came up.
 */
#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "config/ActivityContentConfig.h"
#include "config/AttrTransConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/FuncListConfig.h"
#include "config/GameSystemConfig.h"
#include "config/HomeViewConfig.h"
#include "config/ItemConfig.h"
#include "config/PowerManualConfig.h"
#include "config/PowerManualResConfig.h"
#include "config/PveEntryConfig.h"
#include "config/TaskAchConfig.h"
#include "config/TaskCoreConfig.h"
#include "config/TaskDailyConfig.h"
#include "config/TaskLeagueConfig.h"
#include "config/TaskMainConfig.h"
#include "config/TaskWorldAreaConfig.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "support/TapTest.h"
#include "types/GlobalEvent.h"

namespace {

/// One way to each system that the tables name, and who names it.
class Ways {
 public:
  // The type of the column picks the overload below: a plain number, a list of Jump or a list of
  // numbers. A column of another kind needs an overload of its own.
  template <class Table, class Column>
  void add(const Table& table, Column column) {
    for (const auto& row : table.getRows()) add(table.getName(), row.*column);
  }
  // The table is kept only to name it when a check fails.
  struct Way {
    int argument;
    std::string table;
  };
  const std::map<int, Way>& all() const { return all_; }

 private:
  void add(const std::string& table, std::int64_t system) {
    // Zero means that the row leads nowhere. try_emplace keeps the first entry, so a system that
    // several tables name is tried once, with the argument and table that came first.
    if (system != 0) all_.try_emplace(static_cast<int>(system), Way{0, table});
  }
  void add(const std::string& table, const std::vector<Jump>& ways) {
    for (const Jump& way : ways) all_.try_emplace(way.system, Way{way.argument, table});
  }
  /// Three numbers are something to get.
  void add(const std::string& table, const std::vector<std::int64_t>& link) {
    if (link.empty() || link.size() > 2) return;
    // {12, 3} leads to system 12 with argument 3; with a single number front and back are the
    // same, so {12} gives 12 as the argument too.
    all_.try_emplace(static_cast<int>(link.front()), Way{static_cast<int>(link.back()), table});
  }

  std::map<int, Way> all_;
};

using WaysTest = TapTest;

/// Whatever a task, an activity or "where to get it" leads to.
TEST_F(WaysTest, EachLeadsSomewhere) {
  skipTales();
  standAfter(200);
  Ways ways;
  ways.add(ActivityContentConfig, &ActivityContentConfigRow::Goto);
  ways.add(AttrTransConfig, &AttrTransConfigRow::gain_type);
  ways.add(BaseAttendantConfig, &BaseAttendantConfigRow::gain_type);
  ways.add(BaseTalismanConfig, &BaseTalismanConfigRow::gain_type);
  ways.add(FuncListConfig, &FuncListConfigRow::gamesystem_id);
  ways.add(HomeViewConfig, &HomeViewConfigRow::funcid);
  ways.add(ItemConfig, &ItemConfigRow::gain_type);
  ways.add(PowerManualConfig, &PowerManualConfigRow::funcid);
  ways.add(PowerManualResConfig, &PowerManualResConfigRow::source);
  ways.add(PveEntryConfig, &PveEntryConfigRow::System_id);
  ways.add(TaskAchConfig, &TaskAchConfigRow::Goto);
  ways.add(TaskCoreConfig, &TaskCoreConfigRow::Goto);
  ways.add(TaskDailyConfig, &TaskDailyConfigRow::Goto);
  ways.add(TaskLeagueConfig, &TaskLeagueConfigRow::Goto);
  ways.add(TaskMainConfig, &TaskMainConfigRow::Goto);
  ways.add(TaskWorldAreaConfig, &TaskWorldAreaConfigRow::Goto);

  for (const auto& [system, way] : ways.all()) {
    SCOPED_TRACE(GameSystemConfig.name(system) + " for " + way.table);
    const SystemKind& kind = systemKind(static_cast<int>(GameSystemConfig.type(system)));
    EXPECT_TRUE(kind.open || kind.openFor) << "it has no screen";
    EXPECT_TRUE(Game->gameSystemCom->isOpenBySystemId(system)) << "somebody who has come far can't go there";
    // Places of the home view and the map are there already.
    const auto opened = listen(GlobalEvent::VIEW_OPEN_EVENT);
    Game->gameSystemCom->jump({system, way.argument});
    play(0.5);
    constexpr int kWorldBoss = 84;  // comes at noon
    // When TipsView is all that opens, the way has failed, so one other screen among the events is
    // enough to pass.
    const auto isScreen = [](const engine::Value& screen) { return screen["name"] != "TipsView"; };
    EXPECT_TRUE(opened->empty() || std::ranges::any_of(*opened, isScreen) || system == kWorldBoss)
        << "it only tells why not";
    // Otherwise screens of this way could still be open during the next one.
    Game->uiManager->closeAllView();
    play(0.1);
  }
}

}  // namespace
