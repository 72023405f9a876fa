/*
 * Checks which companions the lists show and in what order, and when a red mark appears. `have`
 * sets the player's own companions and `grant` or `giveChips` what is in the bag; the lists and
 * marks are then computed from those stores. Some stores are fed by a message or cleared by hand,
 * as no server takes part.
 */
#include <gmock/gmock.h>

#include "CompanionTest.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/deploy/DeployDB.h"
#include "ui/wards/TavernDB.h"

namespace {

using engine::Value;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::Not;

class AttendantListsTest : public CompanionTest {
 protected:
  static std::vector<int> idsOf(const std::vector<AttendantPtr>& list) {
    std::vector<int> ids;
    for (const AttendantPtr& companion : list) ids.push_back(companion->id);
    return ids;
  }
  /// So many of the 50 or more chips that bring it.
  void giveChips(int tid, std::int64_t missing) {
    // With nothing missing the companion can be composed at once. If 50 were needed and 10
    // missing, 40 would be given.
    grant(E_ROLE_ATTR_TYPE::TOOL, companion(tid)->chip_id, getChipCount(tid).needed - missing);
  }
};

TEST_F(AttendantListsTest, WhoCanComeNowStandsBeforeThePlayersOwn) {
  have({Value::record({{"id", 2101}, {"level", 5}}), Value::record({{"id", 2102}, {"level", 9}})});
  giveChips(2103, 0);
  giveChips(2105, 10);
  giveChips(2108, 1);
  // Already owned, so its chips must not list it a second time: one ready, two owned and two
  // incomplete make five.
  giveChips(2101, 1);
  const std::vector<int> shown = idsOf(getAttendantUIShowList());
  ASSERT_EQ(shown.size(), 5);
  EXPECT_EQ(shown.front(), 2103);
  // Those still incomplete come last, the one lacking 1 chip before the one lacking 10.
  EXPECT_THAT(std::vector(shown.end() - 2, shown.end()), ElementsAre(2108, 2105));
  EXPECT_TRUE(checkUngetAndHaveChipAttendant());
  EXPECT_TRUE(checkAttendantPageRed());
}

TEST_F(AttendantListsTest, ARaceBeginsWithTheHighestLevel) {
  have({Value::record({{"id", 2101}, {"level", 5}}), Value::record({{"id", 2103}, {"level", 9}})});
  // With `false` just the two owned are listed; the calls below leave it out and also find 2105,
  // which isn't owned.
  EXPECT_THAT(idsOf(getAttendantListByRace(0, false)), ElementsAre(2103, 2101));
  const int race = companion(2105)->race;
  EXPECT_THAT(idsOf(getAttendantListByRace(race)), Contains(2105));
  EXPECT_THAT(idsOf(getAttendantListByRace(race + 1)), Not(Contains(2105)));
}

TEST_F(AttendantListsTest, TheAtlasBeginsWithWhatWaitsThere) {
  have({Value::record({{"id", 2101}}), Value::record({{"id", 2102}})});
  Game->tavernDB->onProtocol(
      20100, Value::record({{"single_atlas", Value::list({Value::record({{"id", 2102}, {"state", 1}})})}}));
  const std::vector<int> first = idsOf(getAttendantListByGradation(getGradation(2101)));
  // The message names 2102 but not 2101, so 2101 is the one still waiting and moves to the front.
  EXPECT_EQ(first.front(), 2101);
  EXPECT_TRUE(getAttendantListByGradation(99).empty());
  EXPECT_TRUE(checkRedNotify());
}

TEST_F(AttendantListsTest, TheStrongestAreSummedUp) {
  // The attack of strength here is the large attribute: it puts 2101 first despite its lower
  // level, so the best one alone sums to 5. Asking for five with two present gives 5 + 7 = 12.
  have({Value::record({{"id", 2101},
                       {"level", 5},
                       {"base_attr", Value::list({Value::record({{"subtype", 1}, {"value", 9000}})})}}),
        Value::record({{"id", 2102}, {"level", 7}})});
  EXPECT_EQ(getPreTotalLvStarPill(1).totalLv, 5);
  EXPECT_EQ(getPreTotalLvStarPill(5).totalLv, 12);
}

TEST_F(AttendantListsTest, MarksAreForThePlayersOwnCompanions) {
  // A copy, so the levels set on it don't reach the store. Ownership is looked up there by the
  // checks.
  AttendantData due = *companion(2101);
  due.level = 15;
  for (const Triple& cost : {Triple{7, 17003, 10}, Triple{7, 17004, 10}, Triple{1, 1, 20000}}) {
    grant(cost.type, cost.id, static_cast<std::int64_t>(cost.amount));
  }
  // Level and costs are already met; the mark is missing solely because the companion isn't owned.
  EXPECT_FALSE(checkAttendantRed(due));
  have({Value::record({{"id", 2101}, {"level", 15}})});
  EXPECT_TRUE(checkAttendantRed(due));
  EXPECT_TRUE(checkBreachPageRed(due));
  EXPECT_TRUE(checkInfoPageRed(due));
  // Below 15 no breakthrough is due, which leaves a possible rise as the one reason for a mark.
  // With the deployment cleared, that reason falls away too.
  due.level = 14;
  Game->deployDB->clear();
  EXPECT_FALSE(checkInfoPageRed(due));  // could rise, but doesn't fight
}

}  // namespace
