/*
 * Plays both towers against the test server with one set of tests: the parameter picks the
 * client's component and the server's record, and tower() supplies the screens and requests that
 * belong to it. A test usually sets the floors passed on the server, opens the tower so that the
 * client learns of them, and taps its way through battles or sweeps. Time must be played between
 * the steps for replies and animations to arrive. Results are checked on both sides, on the
 * screens and in db() as well as in the server's requests and the player's goods.
 */
#include "config/ShopConfig.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "server/GameServer.h"
#include "server/TowerClimb.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/tower/Tower.h"
#include "ui/common/tower/TowerDB.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/monsterDup/MonsterDupCom.h"
#include "ui/monsterIIDup/MonsterIIDupCom.h"
#include "ui/shop/ShopCom.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;
using ::testing::SizeIs;
using namespace E_ROLE_ATTR_TYPE;

constexpr int kTicket = 10032;
// Seconds to play after a victory until he has reached the next floor.
constexpr double kClimb = 8;

/// A strong player who stands before a tower, on the floor where the test puts him.
class TowerTest : public TapTest, public testing::WithParamInterface<int> {
 protected:
  TowerTest() {
    skipTales();
    // Far enough on for both towers to be open, and strong enough to win; tests that need it
    // otherwise change it themselves.
    standAfter(900);
    setPower(1e8);
    setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    setAmount(TOOL, kTicket, 10);
    play(5);  // until it is known what is open
  }

  bool isFirst() const { return GetParam() == 1; }
  TowerCom& com() const {
    // The two components are different classes, so one branch is cast to the base to give the
    // expression a single type.
    return isFirst() ? static_cast<TowerCom&>(*Game->monsterDupCom) : *Game->monsterIIDupCom;
  }
  const Tower& tower() const { return com().getTower(); }
  const TowerDB& db() const { return com().getDB(); }

  // The server's record of the same tower that com() stands for on the client.
  server::TowerClimb& climb() {
    auto& climbs = server_.player().of<server::TowerClimbs>();
    return isFirst() ? climbs.ancientTower : climbs.treasureCaves;
  }
  /// In the main dungeon, which opens the towers.
  void reach(int stage) {
    standAfter(stage);
    // The new stage is known to the server alone until the client asks for it.
    Game->dungeonCom->reqGetDungeonData();
    play();
  }
  void enterAfter(int passed) {
    // Set before the tower opens, because opening is what fetches the state.
    climb().passed = passed;
    com().openTower();
    play(0.3);
  }
  void tapBelow(const char* button) {
    tap(tower().screen, (std::string("panMain/panDetail/panBtn/") + button).c_str());
    play(0.3);
  }
  void challenge() {
    tapBelow("btnGo");
    // In a helper, ASSERT_TRUE ends the helper alone; the test that called it goes on after a
    // failure.
    ASSERT_TRUE(isOpen(kLineup));
    startBattle();
    play(0.5);
  }
  void fight() {
    challenge();
    // Leaves the battle without watching it; a victory counts all the same.
    Game->battleCom->exitBat();
    play(0.5);
  }
  bool shows(const char* button) const {
    return find<Widget>(tower().screen, (std::string("panMain/panDetail/panBtn/") + button).c_str())
        .isVisible();
  }
  std::string title() const { return find<Text>(tower().screen, "panMain/panTitle/txt").getString(); }

  void tapSweeps(const char* button) {
    tap(tower().sweeping, (std::string("panMain/panFoot/panBtn/") + button).c_str());
  }
  std::size_t rows() const {
    return find<engine::ListView>(tower().sweeping, "panMain/lvContent").getItems().size();
  }
};

// Runs each test below twice, once for each tower.
INSTANTIATE_TEST_SUITE_P(Both, TowerTest, testing::Values(1, 2));

TEST_P(TowerTest, VictoriesLeadUpFloorByFloor) {
  enterAfter(0);
  EXPECT_FALSE(shows("btnSweep")) << "nothing has been passed";
  for (int floor = 1; floor <= 3; ++floor) {
    // The title names the floor to be fought next, one above the last one passed.
    EXPECT_EQ(title(), db().getFloor(floor).name);
    fight();
    ASSERT_TRUE(isOpen(tower().screen));
    EXPECT_FALSE(find<Widget>(tower().screen, "panMain/panDetail").isVisible()) << "he is on his way up";
    play(kClimb);
    EXPECT_TRUE(find<Widget>(tower().screen, "panMain/panDetail").isVisible());
    EXPECT_EQ(db().getPassDupID(), floor);
  }
  EXPECT_EQ(title(), db().getFloor(4).name);
  EXPECT_TRUE(shows("btnSweep"));
  EXPECT_THAT(server_.requests(tower().battle), SizeIs(3));
}

TEST_P(TowerTest, ABattleLeadsBackToTheTower) {
  enterAfter(4);
  challenge();
  watchBattle();
  leave(kResult, "Panel_ui/btn_close");
  untilOpen(tower().screen);
  play(kClimb);
  // Four floors were passed before and the fifth is won here, so the sixth is next.
  EXPECT_EQ(title(), db().getFloor(6).name);
}

TEST_P(TowerTest, ADefeatOrARefusalLeavesThePlayerWhereHeIs) {
  setPower(1);
  enterAfter(40);
  fight();
  play(kClimb);
  // With a power of 1 he loses on floor 41, which therefore stays the next one.
  EXPECT_EQ(title(), db().getFloor(41).name);
  EXPECT_TRUE(shows("btnGo"));

  server_->behaviours[tower().battle].error = 1;
  // Strong again, so that it is the server's error and not a defeat that keeps him here.
  setPower(1e8);
  challenge();
  EXPECT_TRUE(shows("btnGo"));

  server_->behaviours[tower().state].error = 1;
  tap(tower().screen, "panMain/btnClose");
  com().openTower();
  play();
  // Without an answer about its state the tower doesn't open, and the 40 floors known before are
  // kept.
  EXPECT_FALSE(isOpen(tower().screen));
  EXPECT_EQ(db().getPassDupID(), 40);
}

TEST_P(TowerTest, TheHighestFloorIsFoughtOnce) {
  const int top = db().getMaxDupId();
  enterAfter(top - 1);
  EXPECT_TRUE(shows("btnGo"));
  EXPECT_TRUE(shows("btnSweep"));
  fight();
  play(kClimb);
  EXPECT_EQ(db().getPassDupID(), top);
  // There is no floor above the top one, so the title stays on it and sweeping is all that is
  // left.
  EXPECT_EQ(title(), db().getFloor(top).name);
  EXPECT_FALSE(shows("btnGo"));
  EXPECT_TRUE(shows("btnSweep"));
}

TEST_P(TowerTest, TheLastFloorPassedIsSwept) {
  enterAfter(7);
  tapBelow("btnSweep");
  tapSweeps("btnMany");
  // A second tap during the run must not start another.
  tapSweeps("btnMany");
  play(5);
  // Three sweeps were left, and each takes one request and one ticket: 10 - 3 = 7.
  EXPECT_EQ(rows(), 3);
  EXPECT_THAT(server_.requests(tower().sweep), SizeIs(3));
  EXPECT_EQ(server_.player().has(TOOL, kTicket), 7);
  EXPECT_EQ(db().getSweepTimes(), 0);

  // Another one is bought.
  tapSweeps("btn1");
  play();
  ASSERT_TRUE(isOpen("ModalDialog"));
  tap("ModalDialog", "panel/btn2");
  play(0.3);
  // Read from the shop's own prices, so the test still holds when they change.
  const auto price = static_cast<int>(ShopConfig.discount_price(tower().sweepsForSale)[0].amount);
  EXPECT_EQ(server_.player().has(ASSETS, E_CURRENCY_ATTR::GOLD), 1000 - price);
  EXPECT_EQ(db().getSweepTimes(), 1);
  tapSweeps("btn1");
  play(2);
  EXPECT_EQ(rows(), 4);
  tapSweeps("btn1");
  play();
  EXPECT_FALSE(isOpen("ModalDialog")) << "one a day, unless his VIP level allows more";
}

TEST_P(TowerTest, ASweepThatFailsEndsTheRun) {
  enterAfter(7);
  tapBelow("btnSweep");
  server_->behaviours[tower().sweep].error = 1;
  tapSweeps("btnMany");
  play(3);
  // The first request fails, so no row appears and the remaining two sweeps aren't sent.
  EXPECT_EQ(rows(), 0);
  EXPECT_THAT(server_.requests(tower().sweep), SizeIs(1));
  server_->behaviours.clear();
  tapSweeps("btn1");
  play(3);
  EXPECT_EQ(rows(), 1) << "nothing is left of the run before";

  setAmount(TOOL, kTicket, 1);
  play();
  tapSweeps("btnMany");
  play();
  EXPECT_TRUE(isOpen("GainWayUI")) << "two are left, and one ticket";
  // These are the failed request and the single sweep after it; the run that lacks a ticket sends
  // nothing.
  EXPECT_THAT(server_.requests(tower().sweep), SizeIs(2));
}

TEST_P(TowerTest, TheBadgeFollowsTheTower) {
  const auto closed = listen(tower().onClosed);
  com().openTower();
  // Opened twice on purpose: closing must still be announced once.
  com().openTower();
  play(0.3);
  tap(tower().screen, "panMain/btnClose");
  play();
  EXPECT_THAT(*closed, SizeIs(1));
  EXPECT_FALSE(isOpen(tower().screen));

  // After stage 1 the tower is locked again, so it has no badge and openTower shows nothing.
  reach(1);
  EXPECT_EQ(db().getRedNum(), 0);
  com().openTower();
  play(0.3);
  EXPECT_FALSE(isOpen(tower().screen));
  reach(900);
  EXPECT_EQ(db().getRedNum(), 3);
}

TEST_P(TowerTest, ALostConnectionStopsNothingForGood) {
  enterAfter(7);
  tapBelow("btnSweep");
  tapSweeps("btnMany");
  play(0.6);
  server_.session().close();
  play(30);
  const std::size_t done = rows();
  // How far the run got before the connection broke is left open; it just can't be more than the
  // three sweeps there were.
  EXPECT_LE(done, 3);
  EXPECT_TRUE(find<Widget>(tower().sweeping, "panMain/panFoot/panBtn/btn1").isEnabled());
  // A sweep that reached the server is used up, whether or not its row was shown.
  EXPECT_EQ(db().getSweepTimes(), 3 - static_cast<int>(server_.requests(tower().sweep).size()));
}

}  // namespace
