/*
 * Lets days go by on the server and checks what its activities count and sell meanwhile. Requests
 * are performed directly on the server for the fixture's player, without passing through the
 * client. Time moves by an offset to the server's clock, after which its agenda catches up, and
 * counts are read from a fresh list of activities. The last test looks at the client's own data
 * instead, so it has to let the game play for the news to arrive.
 */
#include <algorithm>

#include "config/BreachConfig.h"
#include "config/SteryShopTalConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/World.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/activity/ActivityCom.h"

namespace {

using engine::Value;

class ActivitiesTest : public PlayTest {
 protected:
  Value perform(int command, const Value::Record& request = {}) {
    return server_->perform(server_.player(), command, request);
  }
  // Moving the offset runs nothing by itself. The agenda has to catch up before the next request,
  // or what falls due in those days would still be outstanding.
  void pass(int days) {
    server_->clockAhead += days * 86400.0;
    server_->world.agenda.catchUp();
  }
  std::int64_t progressOf(int item) {
    for (const Value& each : perform(Cmd::act_list)["info"].items()) {
      if (each["content_id"] == item) return each["progress"].toInt();
    }
    // Without this failure an activity that isn't on would look like one whose progress is 0.
    ADD_FAILURE() << item << " isn't on";
    return 0;
  }
};

TEST_F(ActivitiesTest, ADayWithoutAPurchaseEndsTheRow) {
  constexpr int kInARow = 22315;
  // Each round is one day. Two purchases make 2, the third day has none, and the purchase on the
  // fourth must not make it 3.
  for (const bool buys : {true, true, false, true}) {
    if (buys) perform(Cmd::top_up, {{"id", 1}});
    pass(1);
  }
  EXPECT_EQ(progressOf(kInARow), 2);
}

TEST_F(ActivitiesTest, InAMonthEnoughHaveTheFundForAllGifts) {
  constexpr int kLastGift = 9003209;
  EXPECT_LT(progressOf(kLastGift), 30);
  // Nothing is bought here: the days alone have to raise the count.
  pass(30);
  EXPECT_GE(progressOf(kLastGift), 1200);
}

TEST_F(ActivitiesTest, WhatBelongsToNoActivityIsRefused) {
  // The log's length is compared afterwards, since a refusal must not leave a line there either.
  const std::size_t lines = game_.engine.log.size();
  for (const int command : {Cmd::cornucopia, Cmd::cornucopia_cast, Cmd::lottery, Cmd::lottery_draw}) {
    EXPECT_EQ(perform(command)["code"], 1) << command;
  }
  EXPECT_EQ(game_.engine.log.size(), lines);
}

/// Whatever a player has by then.
TEST_F(ActivitiesTest, PelletsAndBreakthroughsCountFromTheDayOn) {
  constexpr int kPellets = 4901;
  constexpr int kBreakthroughs = 5001;
  constexpr int kCompanion = 2103;
  constexpr int kHole = 1;
  pass(9);
  EXPECT_EQ(progressOf(kPellets), 0);
  EXPECT_EQ(progressOf(kBreakthroughs), 0);
  // Gives the companion the level its next step asks for and the player the goods, so that neither
  // request below is refused. Both lookups are used unchecked: the player has to own this
  // companion, and its step must have a row.
  AttendantData& companion = *server::findCompanion(server_.player(), kCompanion);
  const auto& step = *BreachConfig.findStep(kCompanion, companion.breach);
  companion.level = static_cast<int>(step.att_lv);
  server_.player().grant(step.consume);
  server_.player().grant({tools(32012, 10)});
  EXPECT_EQ(perform(Cmd::companion_breach, {{"id", kCompanion}})["code"], 0);
  EXPECT_EQ(perform(Cmd::activate_pellet, {{"id", kCompanion}, {"hole", kHole}})["code"], 0);
  EXPECT_EQ(progressOf(kPellets), 1);
  EXPECT_EQ(progressOf(kBreakthroughs), 1);
}

/// Where goods change by chance, too.
TEST_F(ActivitiesTest, LotsAreSoldOnlyWhileAWheelTakesThem) {
  constexpr int kTalismans = 1;
  constexpr int kLots = 10111;
  // With refresh 1 the shop draws new goods, with 0 it shows those it has. A unit is granted
  // before each request, so that drawing many times doesn't use them up.
  const auto hasLots = [&](int refresh) {
    server_.player().grant({{E_ROLE_ATTR_TYPE::RECOVER, 7, 1}});
    const Value shop = perform(Cmd::random_shop, {{"type", kTalismans}, {"refresh", refresh}});
    EXPECT_EQ(shop["code"], 0);
    return std::ranges::any_of(shop["stery_info"].items(), [&](const Value& goods) {
      return SteryShopTalConfig.item_id(goods["id"].toInt()) == kLots;
    });
  };
  constexpr int kDraws = 40;
  // Chance decides, so up to 39 draws may bring no lots; one more fails the test.
  int draws = 0;
  while (!hasLots(1)) ASSERT_LT(++draws, kDraws);
  pass(10);
  // The last draw before the ten days did bring lots. They have to go without a new draw.
  EXPECT_FALSE(hasLots(0)) << "that were drawn before";
  for (draws = 0; draws < kDraws; ++draws) EXPECT_FALSE(hasLots(1));
}

/// No request stands behind what his teams do on the map.
TEST_F(ActivitiesTest, DeedsAreToldAsTheyAreDone) {
  constexpr int kMonsters = 7701;
  pass(7);
  perform(Cmd::act_list);
  play(1);
  server_->tellDeed(server_.player(), server::Deed::huntOnMap, 2);
  play(1);
  // Asks the client's data and not the server, so this shows that the deed was sent without a
  // request.
  const auto* const goal = Game->actCom->getDB().getActContent(kMonsters);
  ASSERT_TRUE(goal);
  EXPECT_EQ(goal->progress, 2);
}

}  // namespace
