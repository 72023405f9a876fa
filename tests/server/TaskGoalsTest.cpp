/*
 * Checks that the server can tell the progress of each task the player may get, and that deeds are
 * counted as he would count them himself. The tests read the running totals in Deeds, send a
 * request and compare. What a request needs is granted beforehand, so that a code other than 0
 * doesn't come from an empty purse.
 */
#include <algorithm>
#include <set>

#include "config/WorldAreaConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/TaskRules.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/Equipment.h"
#include "server/HomeCity.h"
#include "server/TaskGoals.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "types/TaskType.h"
#include "types/Tools.h"

namespace {

using TaskGoalsTest = PlayTest;

/// A core task that nothing counts would hold up all that follow it.
TEST_F(TaskGoalsTest, EveryTaskIsCounted) {
  // Tasks of areas are gathered first, since the task table may also hold some that no area asks
  // for; those are passed over below.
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
  // A single request of kind 5 draws five times, and the total has to rise by five, not by one.
  ASSERT_EQ(server_->perform(player, Cmd::draw, Value::record({{"pool", 1}, {"kind", 5}}))["code"], 0);
  EXPECT_EQ(count(server::Deed::recruit), draws + 5);

  for (int resource = 1; resource <= 4; ++resource) {
    player.grant({{E_ROLE_ATTR_TYPE::RESOURCE, resource, 1e9}});
  }
  auto& city = player.of<server::HomeCity>();
  // An empty queue leaves room for the order that follows.
  city.buildingQueue.clear();
  const auto orders = count(server::Deed::build);
  const auto ask = [&](int building, E_BUILDING_OPT::Type option) {
    const Value request = Value::record({{"id", building}, {"opt", option}});
    return server_->perform(player, Cmd::upgrade_building, request)["code"] == 0;
  };
  // The search itself places the order: find_if asks for one building after another and stops at
  // the first that is accepted. So exactly one order stands afterwards, and the iterator names the
  // building whose order is cancelled below.
  const auto ordered = std::ranges::find_if(
      city.buildings, [&](const auto& each) { return ask(each.first, E_BUILDING_OPT::UPGRADE); });
  ASSERT_NE(ordered, city.buildings.end());
  EXPECT_EQ(count(server::Deed::build), orders + 1);
  ASSERT_TRUE(ask(ordered->first, E_BUILDING_OPT::CANCEL));
  // Cancelling takes the deed back, so the total is again what it was before the order.
  EXPECT_EQ(count(server::Deed::build), orders);
}

/// One tap that does a thing several times, or without a fight, counts as if each had been done by itself.
TEST_F(TaskGoalsTest, QuickButtonsCount) {
  using engine::Value;
  using server::Deed;
  server::Player& player = server_.player();
  const auto count = [&player](Deed deed) { return player.of<server::Deeds>().ever[deed]; };
  const auto ask = [&](int command, const Value::Record& request) {
    return server_->perform(player, command, request)["code"];
  };
  constexpr int kDie = 10004;
  player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1e7},
                {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SEYEN, 1e5},
                tools(kSweepTicket, 9),
                tools(kDie)});

  Value::List pieces;
  // Collects the tids of all that the first entry of listWorn() wears, so that one request refines
  // them together. The total then has to rise by four, one for each piece.
  for (const Value& piece : server::listWorn(player)[0]["equips"].items()) pieces.push_back(piece["tid"]);
  const auto refined = count(Deed::refine);
  ASSERT_EQ(ask(Cmd::equip_refine, {{"pos", 1}, {"tids", pieces}}), 0);
  EXPECT_EQ(count(Deed::refine), refined + 4);

  constexpr int kNovice = 2107;
  const auto raised = count(Deed::raiseCompanion);
  ASSERT_EQ(ask(Cmd::companion_upgrade, {{"id", kNovice}, {"mode", 0}}), 0);
  const int level = server::findCompanion(player, kNovice)->level;
  EXPECT_GT(level, 2);
  // He starts at level 1, so reaching level 5 with one tap would count as four deeds. The check
  // above for more than 2 makes sure that the tap did raise him several times.
  EXPECT_EQ(count(Deed::raiseCompanion), raised + level - 1);

  const Value::Record hardStage{{"id", 200001}};
  const Value::Record daily{{"id", 1001}, {"difficulty", 1}};
  // The stages are fought and the journey is begun before the loop below sweeps and walks them.
  // Leaving the first battle comes before the second challenge, and its code doesn't matter.
  ASSERT_EQ(ask(Cmd::hard_challenge, hardStage), 0);
  ask(Cmd::leave_battle, {});
  ASSERT_EQ(ask(Cmd::daily_challenge, daily), 0);
  ASSERT_EQ(ask(Cmd::travel, {{"level", 1}}), 0);
  // A quick command, its request, and the deeds that must each rise by one through it.
  struct Case {
    int command;
    Value::Record request;
    std::vector<Deed> deeds;
  };
  for (const Case& each : {Case{Cmd::hard_sweep, hardStage, {Deed::winStage, Deed::winHardStage}},
                           Case{Cmd::daily_sweep, daily, {Deed::challengeSixWays, Deed::winSixWays}},
                           Case{Cmd::travel_walk, {{"place", 101}}, {Deed::travel}}}) {
    std::vector<std::int64_t> before;
    // One is added here already, so these are the totals expected afterwards. They are taken for
    // all deeds of the case before the command, because a sweep raises two at once.
    for (const Deed deed : each.deeds) before.push_back(count(deed) + 1);
    ASSERT_EQ(ask(each.command, each.request), 0) << each.command;
    for (std::size_t i = 0; i < before.size(); ++i)
      EXPECT_EQ(count(each.deeds[i]), before[i]) << each.command;
  }
}

}  // namespace
