/*
 * Plays treasure hunts against the test server, partly through the client's world_ and partly by
 * performing the hunt command on the server directly. The constructor enters the scene, grants
 * five maps and some gold, and lets two seconds pass before a test reads them. What a client
 * request has led to is checked only after a stretch of play, which gives the answer time to
 * arrive.
 */
#include "server/World.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "types/Tools.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/WorldRecords.h"
#include "ui/tool/ToolDB.h"

namespace {

using engine::Value;

constexpr int kWornMap = 10025;
constexpr int kHunt = 31160;

class TreasureHuntTest : public PlayTest, public OnScreen {
 protected:
  TreasureHuntTest() {
    game_.enterScene();
    server_.player().grant({tools(kWornMap, 5), {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000}});
    play(2);
  }

  SlgBaseCom& world_ = *Game->slgCom;
};

TEST_F(TreasureHuntTest, AMapLeadsToATreasure) {
  const std::int64_t maps = Game->toolDB->getToolNum(kWornMap);
  EXPECT_TRUE(world_.checkTreasureRed()) << "he could begin one";
  world_.reqUseTreasureMapId(kWornMap);
  play(0.5);
  ASSERT_TRUE(world_.isInfindTreasure());
  EXPECT_EQ(world_.getTreasureData().type, TREASURE_MAP_ITEM_TYPE::LOW);
  // The first map is already spent by now, so this second request must be refused: the stock falls
  // by one in all, not by two.
  world_.reqUseTreasureMapId(kWornMap);
  play(0.5);
  EXPECT_EQ(Game->toolDB->getToolNum(kWornMap), maps - 1) << "one hunt at a time";

  // Any value but zero would do, so that the zero found after giving up proves a reset.
  world_.setLastUseTreasureGuideTime(5);
  world_.reqTreasureMapOp(E_TREASURE_OPT::HINT);
  play(0.5);
  EXPECT_EQ(world_.getTreasureData().tips_times, 1);
  world_.reqTreasureMapOp(E_TREASURE_OPT::DIG);
  play(0.5);
  EXPECT_FALSE(world_.isInfindTreasure());

  world_.reqUseTreasureMapId(kWornMap);
  play(0.5);
  world_.reqTreasureMapOp(E_TREASURE_OPT::GIVE_UP);
  play(0.5);
  EXPECT_FALSE(world_.isInfindTreasure());
  EXPECT_EQ(world_.getLastUseTreasureGuideTime(), 0) << "the next hunt begins with a cool compass";
}

TEST_F(TreasureHuntTest, ALostRequestKeepsTheMap) {
  server_->behaviours[kHunt] = {.error = 1};
  world_.reqUseTreasureMapId(kWornMap);
  play(0.5);
  EXPECT_FALSE(world_.isInfindTreasure());
}

/// Whatever runs off or flies about stays in sight of the place.
TEST_F(TreasureHuntTest, WhatIsDugUpLiesAroundTheSpot) {
  using namespace TREASURE_EVENT_TYPE;
  server::Player& player = server_.player();
  // Goes past the client, so the answer is at hand without playing any time.
  const auto op = [&](int operation) {
    return server_->perform(player, kHunt, Value::record({{"op", operation}}));
  };
  int scattered = 0;
  for (int hunts = 0; hunts < 300 && scattered < 3; ++hunts) {
    // Two maps a round: one for the hunt, and one for the request made below while the first still
    // awaits an answer.
    player.grant({tools(kWornMap, 2)});
    const int pos = op(E_TREASURE_OPT::LOW_MAP)["pos"].toInt<int>();
    ASSERT_NE(pos, 0);
    // Counts in a square of 21 by 21 tiles around the spot, and only monsters that have an end;
    // tiles off the map count as empty.
    const auto countNear = [&] {
      const SlgGrid spot = convertKeyToGrid(pos);
      int count = 0;
      for (int x = spot.x - 10; x <= spot.x + 10; ++x) {
        for (int y = spot.y - 10; y <= spot.y + 10; ++y) {
          const server::Monster* const monster =
              isSlgGrid(x, y) ? server_->world.ground.findMonster(convetGridToKey(x, y)) : nullptr;
          count += monster && monster->end != 0 ? 1 : 0;
        }
      }
      return count;
    };
    const int before = countNear();
    const bool waits = op(E_TREASURE_OPT::DIG)["state"].toInt() == 1;
    if (waits) {
      EXPECT_EQ(op(E_TREASURE_OPT::LOW_MAP)["state"], 1) << "an answer is due before the next hunt shows";
      op(E_TREASURE_OPT::GIVE_UP);
      EXPECT_EQ(op(E_TREASURE_OPT::QUERY)["state"], 0);
      op(E_TREASURE_OPT::GIVE_UP);
    }
    const int more = countNear() - before;
    // A dig scatters ten monsters or none; if one of the ten landed outside the square, this would
    // show nine.
    EXPECT_TRUE(more == 0 || more == 10) << more;
    scattered += more == 0 ? 0 : 1;
  }
  EXPECT_EQ(scattered, 3);
}

/// Three a day are free.
TEST_F(TreasureHuntTest, BoxesOnTheMapOpenOnceThePlayerAgrees) {
  constexpr int kBox = 2001;
  server::Ground& ground = server_->world.ground;
  const auto gold = [this] { return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD); };
  const std::int64_t before = gold();
  // Each round clears its own box, and the gold falls below its first amount only with the fourth.
  for (int opened = 1; opened <= 4; ++opened) {
    const int pos = ground.findFreeIn(1);
    ground.place(pos, server::Monster{.npc = kBox});
    world_.openSlgMonsterInfo({.pos = pos, .npc_id = kBox});
    play(0.5);
    ASSERT_TRUE(isOpen("ModalDialog"));
    tap("ModalDialog", "panel/btn2");
    play(0.5);
    EXPECT_EQ(ground.findMonster(pos), nullptr);
    EXPECT_EQ(world_.getTreasureBosTime(), opened);
    EXPECT_EQ(gold() < before, opened > 3);
  }
}

}  // namespace
