/*
 * Checks how an upgrade queue keeps time and prices a speed-up. read() feeds hand-made jobs to a
 * queue of the fixture's own, hold() sets the player's speed-up items through the server, and the
 * tests then ask the queue for a state or a price.
 */
#include "lib/TimeEx.h"
#include "server/Player.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/UpgradeQueue.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

using engine::Value;
using testing::ElementsAre;
using testing::IsEmpty;

/// What the shipped tables say: items of 5, 60 and 480 minutes, and a minute for a diamond.
class UpgradeQueueTest : public PlayTest {
 protected:
  UpgradeQueueTest() {
    Game->slgCom->reqParams();
    play();
  }
  /// Times are seconds from now on; 0 for one that waits.
  void read(const std::vector<std::pair<int, double>>& jobs) {
    Value::List entries;
    for (const auto& [id, seconds] : jobs) {
      const double end = seconds == 0 ? 0 : TimeUtil->getCurTimeStamp() + seconds;
      entries.push_back(Value::record({{"id", id}, {"complete_time", end}, {"total_time", 100'000}}));
    }
    queue_.read(entries);
  }
  // Grants the difference, so that the player ends with exactly count: with 3 held, a count of 0
  // grants -3.
  void hold(int tool, double count) {
    const auto held = static_cast<double>(server_.player().has(E_ROLE_ATTR_TYPE::TOOL, tool));
    server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, tool, count - held}});
    play();
  }

  UpgradeQueue queue_{Game->ccBuildingCom->getQueue(E_UPGRADE_KIND::BUILDING).kind()};
};

TEST_F(UpgradeQueueTest, IsOutdatedOnceWhenOnlySomebodyWaits) {
  read({{41, 0}, {51, 10}});
  EXPECT_FALSE(queue_.isOutdated());
  EXPECT_EQ(queue_.getWaitingIndex(41), 1);
  play(11);
  // Asking uses the answer up: the first call reports the end of 51, the second no longer does.
  EXPECT_TRUE(queue_.isOutdated());
  EXPECT_FALSE(queue_.isOutdated());
  EXPECT_EQ(queue_.getState(51), E_BUILDING_STATE::PROCESSING) << "until the player finishes it";
}

TEST_F(UpgradeQueueTest, OnlyWhatTheFreeTimeLeavesIsPaid) {
  const double free = queue_.getFreeTime();
  ASSERT_GT(free, 0);
  constexpr int kFiveMinutes = 10301;
  constexpr int kHour = 10302;
  hold(kFiveMinutes, 2);
  hold(kHour, 3);
  hold(10303, 0);
  const auto tool = [](int id, double count) { return Triple{E_ROLE_ATTR_TYPE::TOOL, id, count}; };
  read({{41, free + 5001}, {51, free}});

  // The 5001 seconds beyond the free time are 83.35 minutes, rounded up to 84 diamonds.
  EXPECT_THAT(queue_.getSpeedUpPrice(41),
              ElementsAre(Triple{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, 84}));
  // 17 items of five minutes would be needed, but the two held are the limit. One of 480 minutes
  // is enough, and it is named though none is held.
  EXPECT_THAT(queue_.getSpeedUpPrice(41, tool(kFiveMinutes, 5)), ElementsAre(tool(kFiveMinutes, 2)));
  EXPECT_THAT(queue_.getSpeedUpPrice(41, tool(10303, 480)), ElementsAre(tool(10303, 1)));
  // The smaller items go first: two of five minutes leave 73.35 minutes, which take two of the
  // three hours.
  EXPECT_THAT(queue_.getSpeedUpPriceInTools(41), ElementsAre(tool(kFiveMinutes, 2), tool(kHour, 2)));
  EXPECT_FALSE(queue_.isFreeToComplete(41));

  EXPECT_TRUE(queue_.isFreeToComplete(51));
  EXPECT_THAT(queue_.getSpeedUpPrice(51), IsEmpty());
}

}  // namespace
