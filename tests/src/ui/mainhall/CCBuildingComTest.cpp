/*
 * Runs the city's component against the test server and compares the two sides, from output and
 * prosperity to upgrades, soldiers and the shield. The tests change the server's HomeCity directly
 * or send orders through city_, then call play() so that requests and answers get through before
 * anything is checked. Where the client itself must know of a direct change, reqBuidingsInfo()
 * fetches it first. Upgrades stand in queues by kind, of which builds() reads the one for
 * buildings.
 */
#include "config/SlgBuildLvConfig.h"
#include "lib/TimeEx.h"
#include "server/HomeCity.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/UpgradeRules.h"
#include "ui/slg/SlgBaseCom.h"

namespace {

using engine::Value;
using testing::SizeIs;
using namespace E_UPGRADE_KIND;

constexpr int kCity = 31000;
constexpr int kBuildings = 31003;
constexpr int kUpgrade = 31020;
constexpr int kSpring = 41;
constexpr const char* kButton = "panMain/panelDetail/optPanel/btnLvUp";

/// A newcomer in his city, with enough of everything.
class CCBuildingComTest : public PlayTest, public OnScreen {
 protected:
  // The members city_ and me_ are bound before this body runs, so the player "new" is looked up
  // before becomeNewcomer(). The last play() brings the grants to the client, whose counts the
  // tests take as their starting point.
  CCBuildingComTest() {
    becomeNewcomer();
    skipTales();
    game_.enterScene();
    Game->slgCom->reqParams();
    city_.reqBuidingsInfo();
    play();
    for (int resource = E_BUILDING_SOURCE::SPRING; resource <= E_BUILDING_SOURCE::CRYSTAL; ++resource) {
      me_.grant({{E_ROLE_ATTR_TYPE::RESOURCE, resource, 50'000}});
    }
    me_.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 10'000}});
    play();
  }

  server::HomeCity& home() { return me_.of<server::HomeCity>(); }
  const UpgradeQueue& builds() const { return city_.getQueue(BUILDING); }
  /// So that the next level isn't reached for free at once.
  void waitFor(int building) { play(builds().getTime(building).left + 1.5); }

  CCBuildingCom& city_ = *Game->ccBuildingCom;
  server::Player& me_ = server_->getPlayer("new");
};

TEST_F(CCBuildingComTest, LeftAloneItShowsWhatTheServerHas) {
  Prosperity& castle = home().castle;
  // With 700 of 1000 lost, 300 are left at this moment. `castle` is a reference, so the last check
  // reads the server's state as it is by then.
  castle = {.total = 1000, .lost = 700, .since = server_->now()};  // in ruins for some hours
  for (const int technology : {103, 104}) home().technologies[technology] = 7;
  Game->slgCom->reqParams();
  city_.reqBuidingsInfo();
  play();
  EXPECT_TRUE(city_.isBuildingRuins());

  // Twelve hours in steps of 10 seconds, in which the test sends no request of its own.
  game_.engine.play(12 * 3600, 10);
  EXPECT_FALSE(city_.isBuildingRuins());
  // Brings the server's stores up to this moment; otherwise the amounts compared below would be
  // older than what the client shows.
  server::settleOutput(me_, server_->now());
  for (const auto& [id, building] : home().buildings) {
    EXPECT_NEAR(city_.getBuildingOutput(id).stored, building.store.amount, 1) << id;
  }
  // The loop would also pass if both sides stood at 0, so one building must really have produced
  // something.
  EXPECT_GT(city_.getBuildingOutput(kSpring).stored, 0);
  EXPECT_EQ(city_.getCurProsperity(), castle.getCurrent(server_->now()));
}

TEST_F(CCBuildingComTest, AnUpgradeGoesFromItsPriceToTheNewLevel) {
  const auto raised = listen(GlobalEvent::ON_BUILDING_UPGRADE);
  const std::int64_t before = city_.getResourceNum(E_BUILDING_SOURCE::SPRING);
  // The spring's upgrade needs building 11 at a higher level. It is set on the server alone, so
  // the client has to fetch it before isBuildingCanUpgrade() can agree.
  home().buildings[11].level = 2;
  city_.reqBuidingsInfo();
  play();
  ASSERT_TRUE(isBuildingCanUpgrade(kSpring));

  city_.openLevelUpPanel(E_BUILDING::XIANQUAN);
  play();
  // Two taps with no play() between them, as from a hasty finger; a single request may come of
  // them.
  tap("CCBuildingLevelUpView", kButton);
  tap("CCBuildingLevelUpView", kButton);
  play();
  EXPECT_THAT(server_.requests(kUpgrade), SizeIs(1));
  EXPECT_FALSE(isOpen("CCBuildingLevelUpView")) << "there is nothing more to do";
  EXPECT_EQ(builds().getState(kSpring), E_BUILDING_STATE::PROCESSING);
  EXPECT_LT(city_.getResourceNum(E_BUILDING_SOURCE::SPRING), before);
  // The job still has time left, so level 1 must stay and no ON_BUILDING_UPGRADE may be raised.
  city_.reqUpgrade(BUILDING, kSpring, E_BUILDING_OPT::FINISH);
  play();
  EXPECT_EQ(city_.getBuildingLv(kSpring), 1) << "too early";
  EXPECT_THAT(*raised, SizeIs(0));

  waitFor(kSpring);
  city_.openLevelUpPanel(E_BUILDING::XIANQUAN);
  play();
  // The button that began the upgrade now ends it, because its time is up.
  tap("CCBuildingLevelUpView", kButton);
  play();
  EXPECT_EQ(city_.getBuildingLv(kSpring), 2);
  EXPECT_TRUE(isOpen("ComAwardContent")) << "what the level has brought";
  EXPECT_EQ(builds().getState(kSpring), E_BUILDING_STATE::IDLE);
  EXPECT_THAT(*raised, SizeIs(1));
}

TEST_F(CCBuildingComTest, WhatIsCancelledIsPaidBack) {
  home().buildings[11].level = 2;
  const std::int64_t before = city_.getResourceNum(E_BUILDING_SOURCE::SPRING);
  city_.reqUpgrade(BUILDING, kSpring, E_BUILDING_OPT::UPGRADE);
  play();
  city_.reqUpgrade(BUILDING, kSpring, E_BUILDING_OPT::CANCEL);
  play();
  // The refund is complete: the stock equals what it was before the order, to the last unit.
  EXPECT_EQ(city_.getResourceNum(E_BUILDING_SOURCE::SPRING), before);
  EXPECT_THAT(builds().getJobs(), SizeIs(0));
}

TEST_F(CCBuildingComTest, MoneyFinishesItAtOnceAtTheShownPrice) {
  home().buildings[11].level = 2;
  // Spends the whole stock of leaf, so that none is left to pay with.
  me_.spend({{E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::LEAF,
              static_cast<double>(city_.getResourceNum(E_BUILDING_SOURCE::LEAF))}});
  play();
  // Read before the order, since afterwards the building stands at level 2 and the price would be
  // that of another step.
  const std::int64_t price = getBuildingUpgradeRightNowCost(kSpring);
  EXPECT_GT(price, 0);
  const std::int64_t gold = Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD);
  city_.reqUpgrade(BUILDING, kSpring, E_BUILDING_OPT::UPGRADE_FINISH);
  play();
  EXPECT_EQ(city_.getBuildingLv(kSpring), 2);
  EXPECT_EQ(Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD), gold - price);
}

TEST_F(CCBuildingComTest, WhoeverWaitsIsAskedForOnceHisTurnHasCome) {
  home().buildings[11].level = 2;
  city_.reqUpgrade(BUILDING, kSpring, E_BUILDING_OPT::UPGRADE);
  // With one job under way, the second order is queued at index 1 instead of being refused.
  city_.reqUpgrade(BUILDING, 51, E_BUILDING_OPT::UPGRADE);
  play();
  EXPECT_EQ(builds().getState(51), E_BUILDING_STATE::WAITING);
  EXPECT_EQ(builds().getWaitingIndex(51), 1);
  const std::size_t asked = server_.requests(kBuildings).size();

  // Once the spring's time is over, 51 starts without another order. Exactly one more kBuildings
  // request may go out for it; a higher count would mean that the client keeps asking.
  waitFor(kSpring);
  play(3);
  EXPECT_EQ(builds().getState(51), E_BUILDING_STATE::PROCESSING);
  EXPECT_EQ(server_.requests(kBuildings).size(), asked + 1);
}

TEST_F(CCBuildingComTest, RefusalsChangeNothing) {
  const auto changed = listen(GlobalEvent::ON_TECH_UPGRADE_OPT);
  // The answers to these commands now carry an error. Level and capacity are noted before the
  // requests, and both must be above 0, or finding them unchanged would prove nothing.
  for (const int command : {kCity, kBuildings, 31021, 31025}) server_->behaviours[command].error = 1;
  const int level = city_.getBuildingLv(kSpring);
  const std::int64_t capacity = city_.getResCapacity(E_BUILDING_SOURCE::SPRING);
  bool goesOn = false;
  // The callback has to run even when the answer is an error, or whatever waits for it would never
  // continue.
  city_.reqBuidingsInfo({this, [&goesOn](const Value&) { goesOn = true; }});
  Game->slgCom->reqParams();
  city_.reqUpgrade(TECH, 12, E_BUILDING_OPT::UPGRADE);
  play();
  EXPECT_TRUE(goesOn) << "the login";
  EXPECT_GT(level, 0);
  EXPECT_EQ(city_.getBuildingLv(kSpring), level);
  EXPECT_GT(capacity, 0);
  EXPECT_EQ(city_.getResCapacity(E_BUILDING_SOURCE::SPRING), capacity);
  EXPECT_THAT(*changed, SizeIs(0));
}

TEST_F(CCBuildingComTest, OutputIsCollectedAsFarAsThereIsRoom) {
  game_.engine.play(2 * 3600, 10);
  const std::int64_t stored = city_.getBuildingOutput(kSpring).stored;
  const std::int64_t before = city_.getResourceNum(E_BUILDING_SOURCE::SPRING);
  EXPECT_GT(stored, 1000);
  EXPECT_FALSE(city_.checkBuildingResCanBeCollect(kSpring)) << "50,000 are more than the warehouse holds";
  // With the stock above the limit, collecting must leave it as it is: nothing is added, and
  // nothing is cut down to what the warehouse holds.
  city_.reqCollect(kSpring, true);
  play();
  EXPECT_EQ(city_.getResourceNum(E_BUILDING_SOURCE::SPRING), before);

  me_.spend({{E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::SPRING, 50'000}});
  play();
  // The stock that remains after spending, from which the gain is counted. The gain may differ
  // from `stored` by up to 5, since the spring goes on producing between the two readings.
  const std::int64_t room = city_.getResourceNum(E_BUILDING_SOURCE::SPRING);
  city_.reqCollect(kSpring, true);
  play();
  EXPECT_NEAR(city_.getResourceNum(E_BUILDING_SOURCE::SPRING) - room, stored, 5);
  EXPECT_LE(city_.getBuildingOutput(kSpring).stored, 1);
}

TEST_F(CCBuildingComTest, SoldiersAndTheShieldArePaidFor) {
  // Leaves room for exactly 100 soldiers. The number is changed on the server, so it must be
  // fetched before `before` is read.
  home().soldiers = city_.getSoldierMaxNum() - 100;
  city_.reqBuidingsInfo();
  play();
  const std::int64_t before = city_.getSoldierNum();
  city_.reqMakeSoldier(100);
  city_.reqTurnSafe(8);
  play();
  EXPECT_EQ(city_.getSoldierNum(), before + 100);
  EXPECT_EQ(city_.getSoldierNum(), city_.getSoldierMaxNum());
  // Eight hours are 28,800 seconds, and the second of tolerance covers the time that play() has
  // used up.
  EXPECT_NEAR(city_.getSafeLeftTime(), 8 * 3600, 1);
  EXPECT_EQ(city_.getFatigue(), 15);
  city_.reqMakeSoldier(1);
  play();
  EXPECT_EQ(city_.getSoldierNum(), before + 100) << "there is no room for more";
}

}  // namespace
