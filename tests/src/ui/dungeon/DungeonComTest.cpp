/*
 * Plays the main road of stages and what hangs on it: idle gains, quick fights, rewards and the
 * first hard stage. The fixture changes the player on the server, lets play() carry the news to
 * the client, and then acts through taps or through com_. Tests count the requests that reached
 * the server, to show that a second tap or a declined question sends nothing. After a fight the
 * battle has to be left with leaveBattle before the screen underneath can be checked.
 */
#include "config/DungeonConfig.h"
#include "data/GameSystemCom.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "server/GameServer.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr int kQuickFight = 22001;
constexpr int kChallenge = 22003;
constexpr int kTakeIdle = 22006;
constexpr const char* kView = "CCDupView";

/// A player who stands somewhere on the main road.
class DungeonComTest : public PlayTest, public OnScreen {
 protected:
  DungeonComTest() { Game->openGameWithIdx(SCENCE_ID::PLATEFORM); }

  // A grant adds to what is there, so the difference is granted: from 30 to 300 that is 270, and
  // going back gives a negative amount. The dungeon data are then requested again, because the
  // road's progress is kept apart from the player's attribute.
  void standAfter(int stage) {
    const auto now = server_.player().has(PLAYER, E_ROLE_ATTR::DUP_PROCESS);
    server_.player().grant({{PLAYER, E_ROLE_ATTR::DUP_PROCESS, static_cast<double>(stage - now)}});
    com_.reqGetDungeonData();
    play();
  }
  // Works by difference as standAfter does, so it can lower the power as well.
  void setPower(double power) {
    const auto now = server_.player().has(PLAYER, E_BASE_ATTR::POWER);
    server_.player().grant({{PLAYER, E_BASE_ATTR::POWER, power - static_cast<double>(now)}});
    play();
  }
  void open() {
    com_.openDungeonView();
    play(0.3);
    ASSERT_TRUE(isOpen(kView));
  }
  void leaveBattle() {
    Game->battleCom->exitBat();
    play(0.3);
  }
  static void tapChallenge() { tap(kView, "panel/panDetail/btn"); }
  /// What the player's lineup leads to.
  void fight() {
    // Goes past the button and the warning behind it, so a hopeless fight can be started too.
    com_.reqChallenge();
    play();
  }

  DungeonCom& com_ = *Game->dungeonCom;
};

TEST_F(DungeonComTest, AVictoryLeadsToTheNextStage) {
  standAfter(30);
  setPower(1e7);
  open();
  play(1.2);  // the figure knows where it stands
  // Finds the figure anew at each call, since a battle lies between the two readings.
  const auto placeOfFigure = [] {
    engine::Node& map =
        *find<engine::ScrollView>(kView, "panel/panBg/scv").getContainer().getChildren().front();
    return engine::get<Widget>(*map.getChildren().front(), "panMap/panRole").getPositionX();
  };
  const float before = placeOfFigure();
  fight();
  EXPECT_EQ(com_.getMaxPassDupId(), 31);
  leaveBattle();
  ASSERT_TRUE(isOpen(kView));
  // The figure sets out only once the map is back, so it gets time to walk before its place is
  // compared.
  play(3);
  EXPECT_GT(placeOfFigure(), before + 100);
  EXPECT_EQ(find<engine::Text>(kView, "panel/panDetail/btn/panTxtDup/panGrpDupId/txt").getString(),
            DungeonConfig.name(32));
}

TEST_F(DungeonComTest, WhatAVictoryOpensMarksTheOtherTab) {
  constexpr int kBegun = 30;
  int opening = 0;
  // Looks for the lowest limit above 30, with 0 meaning that none has been found yet. If the
  // limits were 20, 60 and 40, it would be 40: the player stands after 39, and his next victory
  // opens that hard stage.
  for (const std::int64_t stage : DungeonConfig.getHardIds()) {
    const auto limit = static_cast<int>(DungeonConfig.dup_limit(static_cast<int>(stage)));
    if (limit > kBegun && (opening == 0 || limit < opening)) opening = limit;
  }
  standAfter(opening - 1);
  setPower(1e7);
  open();
  // Taken away first, so that the mark checked below can only come from the victory.
  com_.setHardRed(false);
  fight();
  leaveBattle();
  EXPECT_TRUE(com_.getHardRed());
}

TEST_F(DungeonComTest, ADefeatChangesNothing) {
  standAfter(300);
  setPower(1000);
  open();
  tapChallenge();
  play();
  ASSERT_TRUE(isOpen("ModalDialog")) << "he is warned first";
  // This button turns the fight down, which is why no challenge may have been sent.
  tap("ModalDialog", "panel/btn1");
  play();
  EXPECT_EQ(server_.requests(kChallenge).size(), 0);
  fight();
  EXPECT_EQ(com_.getMaxPassDupId(), 300);
  EXPECT_EQ(com_.getDB().getLoseNum(), 1);
}

TEST_F(DungeonComTest, WithoutManaTheWayLeadsToSome) {
  standAfter(30);
  setPower(1e7);
  // Leaves less mana than a stage costs, so the tap leads to where some can be found instead of
  // into a fight.
  server_.player().spend({{RECOVER, E_ROLE_RECOVER_ATTR::MANA, 98}});
  play();
  open();
  tapChallenge();
  play();
  EXPECT_TRUE(isOpen("GainWayUI"));
}

TEST_F(DungeonComTest, FirstStagesLeadBackToWhereThePlayerCameFrom) {
  // After stage 30 the same steps bring the map back, as the first test shows. This early on the
  // road they don't.
  standAfter(2);
  setPower(1e6);
  open();
  fight();
  leaveBattle();
  EXPECT_FALSE(isOpen(kView));
}

TEST_F(DungeonComTest, ANewChapterIsEnteredOnce) {
  standAfter(20);  // the last stage of the second chapter
  setPower(1e7);
  open();
  const auto showsGate = [] { return find<Widget>(kView, "panel/panDetail/btn/panNextChap").isVisible(); };
  EXPECT_TRUE(showsGate());
  // The first tap opens the third chapter. The second comes while that is still being shown and
  // must not count as a challenge, so no request is expected.
  tapChallenge();
  play();
  tapChallenge();  // while the clouds pass
  play(3);
  EXPECT_FALSE(showsGate());
  EXPECT_EQ(com_.getDB().getOpenChapId(), 3);
  EXPECT_EQ(server_.requests(kChallenge).size(), 0);
}

TEST_F(DungeonComTest, WhatHasGatheredIsTakenOnce) {
  open();
  const auto essence = [] { return Game->getNum(ASSETS, E_CURRENCY_ATTR::SEYEN); };
  const std::int64_t before = essence();
  // Longer than the 1.2 between the two rounds of taps, so the second round falls into the time
  // when the answer is still out.
  server_->behaviours[kTakeIdle].delay = 1.5;
  for (int i = 0; i < 2; ++i) {
    tap(kView, "panel/panBg/panAllSpine/panGetAward");
    tap(kView, "panel/panBg/panAllSpine/panGetAward");
    play(1.2);  // the box has opened, and the answer is on its way
  }
  play(2);
  EXPECT_EQ(server_.requests(kTakeIdle).size(), 1);
  EXPECT_GT(essence(), before);
  EXPECT_LT(com_.getDB().getElapsedTime(), 5);

  com_.openSettleView();  // a moment later there is nothing
  play();
  EXPECT_EQ(server_.requests(kTakeIdle).size(), 1);
}

TEST_F(DungeonComTest, QuickFightsAreCountedByTheServer) {
  play(5);  // until it is known what is open
  // The number allowed in all, whereas getQFTimes tells how many are left: after one fight it is
  // one less.
  const int allowed = com_.getDB().getQuickTimes();
  ASSERT_GE(allowed, 2);
  com_.openQuickFightView();
  play();
  tap("FightTips", "panMain/btnFight");
  play();
  EXPECT_FALSE(isOpen("FightTips"));
  EXPECT_EQ(com_.getDB().getQFTimes(), allowed - 1);

  Game->uiManager->closeAllView();  // what was gained
  constexpr int kOrder = 10067;     // what the second one costs
  // Takes away all he has of them. The first quick fight was free; the second has a price, so it
  // now leads to where the orders are found, and the count of requests stays at one.
  server_.player().spend({{TOOL, kOrder, static_cast<double>(Game->toolDB->getToolNum(kOrder))}});
  com_.openQuickFightView();
  play();
  tap("FightTips", "panMain/btnFight");
  play();
  EXPECT_TRUE(isOpen("GainWayUI"));
  EXPECT_EQ(server_.requests(kQuickFight).size(), 1);
}

TEST_F(DungeonComTest, RewardsForTheWayAreTaken) {
  com_.openYonchuangView();
  play();
  const auto firstRow = [] {
    return CellWindow::of(find<engine::ScrollView>("CCDupAwardView", "panMain/panContent/scv"))
        ->getItems()
        .front();
  };
  // Both taps go to this one button with no play() in between, so the second comes before any
  // answer and must not send another request.
  const auto& button = engine::get<Widget>(*firstRow(), "btnGet");
  ASSERT_TRUE(button.isVisible());
  const auto taken = [] {
    const auto awards = Game->actCom->getDB().getActData(DungeonCom::kAwardActivity);
    return std::ranges::count(awards, ActState::Finish, &ActContent::state);
  };
  tap(button);
  tap(button);
  play();
  EXPECT_EQ(taken(), 1);
  EXPECT_EQ(server_.requests(21052).size(), 1);
}

TEST_F(DungeonComTest, AttemptsAtHardStagesAreFilledUpForAPrice) {
  // Hard stages are numbered from kNoHardDup + 1, so this is the first one, which needs no other
  // hard stage before it.
  const int stage = DungeonDB::kNoHardDup + 1;
  setPower(1e7);
  com_.c2sChallengeHardDup(stage, true);
  play();
  leaveBattle();
  ASSERT_TRUE(com_.getDB().isPassHardDup(stage));
  EXPECT_EQ(com_.getDB().getHardDupTimes(stage), 1);

  server_.player().grant({{ASSETS, E_CURRENCY_ATTR::GOLD, 1000}});
  play();
  bool goesOn = false;
  // The callback runs once the purchase has gone through. It holds goesOn by reference, so it has
  // to run before the test ends.
  com_.buyHardAttempts(stage, {this, [&goesOn] { goesOn = true; }});
  play();
  tap("ModalDialog", "panel/btn2");
  play();
  EXPECT_TRUE(goesOn);
  // getHardDupTimes counts the attempts used, not those left: buying takes it from 1 back to 0,
  // and the purchase itself is counted in getResetTimes.
  EXPECT_EQ(com_.getDB().getHardDupTimes(stage), 0);
  EXPECT_EQ(com_.getDB().getResetTimes(stage), 1);
}

TEST_F(DungeonComTest, ARefusalTeachesNothing) {
  standAfter(30);
  // Set after standAfter, which needs real answers. What the client learnt then must survive the
  // refusals, and the view must stay closed without its data.
  for (const int command : {22000, 22005, 22010}) {
    server_->behaviours[command].error = 1;
  }
  com_.reqGetDungeonData();
  com_.c2sGetHardDupInfo();
  com_.openDungeonView();
  play();
  EXPECT_EQ(com_.getMaxPassDupId(), 30);
  EXPECT_FALSE(com_.getDB().getHardDupList().empty());
  EXPECT_FALSE(isOpen(kView));
}

}  // namespace
