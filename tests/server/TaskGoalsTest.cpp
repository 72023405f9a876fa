#include <algorithm>
#include <set>

#include "config/WorldAreaConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/TaskRules.h"
#include "server/Deeds.h"
#include "server/HomeCity.h"
#include "server/TaskGoals.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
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

/// Several draws at once are several, and orders count as long as they stand.
TEST_F(TaskGoalsTest, DeedsAreCountedAsPlayersCountThem) {
  using engine::Value;
  server::Player& player = server_.player();
  const auto count = [&player](server::Deed deed) { return player.of<server::Deeds>().ever[deed]; };
  const auto draws = count(server::Deed::recruit);
  player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1e7}});
  ASSERT_EQ(server_->perform(player, Cmd::draw, Value::record({{"pool", 1}, {"kind", 5}}))["code"], 0);
  EXPECT_EQ(count(server::Deed::recruit), draws + 5);

  for (int resource = 1; resource <= 4; ++resource) {
    player.grant({{E_ROLE_ATTR_TYPE::RESOURCE, resource, 1e9}});
  }
  auto& city = player.of<server::HomeCity>();
  city.buildingQueue.clear();
  const auto orders = count(server::Deed::build);
  const auto ask = [&](int building, E_BUILDING_OPT::Type option) {
    const Value request = Value::record({{"id", building}, {"opt", option}});
    return server_->perform(player, Cmd::upgrade_building, request)["code"] == 0;
  };
  const auto ordered = std::ranges::find_if(
      city.buildings, [&](const auto& each) { return ask(each.first, E_BUILDING_OPT::UPGRADE); });
  ASSERT_NE(ordered, city.buildings.end());
  EXPECT_EQ(count(server::Deed::build), orders + 1);
  ASSERT_TRUE(ask(ordered->first, E_BUILDING_OPT::CANCEL));
  EXPECT_EQ(count(server::Deed::build), orders);
}

}  // namespace
