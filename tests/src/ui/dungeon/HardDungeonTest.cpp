/*
 * Plays the page of hard stages, from a victory that opens the next one to sweeps that use up the
 * attempts. The fixture makes the player strong and gives him gold to buy attempts with; fight
 * wins a stage without going through the page. Where limits are the point, server_->perform asks
 * the server directly, and the client then has to catch up with what it did. Sweeps are checked by
 * their rows on the screen and by the requests that arrived.
 */
#include "config/DungeonConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "server/Cards.h"
#include "server/GameServer.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/dungeon/DungeonCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kPage = "HardDungeon";
constexpr const char* kSweeps = "WipeOutView";
constexpr int kFirst = 200001;
constexpr int kTicket = 10032;
constexpr int kSweep = 22014;

/// A strong player who stands far down the main road.
class HardDungeonTest : public PlayTest, public OnScreen {
 protected:
  HardDungeonTest() {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    server_.player().grant({{PLAYER, E_BASE_ATTR::POWER, 1e7}, {ASSETS, E_CURRENCY_ATTR::GOLD, 1000}});
    play(5);  // until it is known what is open
  }

  void open() {
    com_.openDungeonView(DungeonCom::Hard);
    play(0.3);
  }
  // Starts the battle without the page or the lineup screen and then leaves it. A page that was
  // open before is back afterwards, so this can be called with or without one.
  void fight(int stage) {
    com_.c2sChallengeHardDup(stage, true);
    play();
    Game->battleCom->exitBat();
    play(0.5);
  }
  static std::string shownStage() { return find<Text>(kPage, "panBottom/txtStage").getString(); }
  static std::string nameOf(int stage) {
    return stringCfgCom.contentfmt("dup_hard_stage", DungeonConfig.name(stage), DungeonConfig.desc(stage));
  }
  static void tapChallenge() { tap(kPage, "panBottom/btn"); }
  static std::size_t rows() { return find<engine::ListView>(kSweeps, "panMain/lvContent").getItems().size(); }

  DungeonCom& com_ = *Game->dungeonCom;
};

TEST_F(HardDungeonTest, AVictoryOpensTheNextStage) {
  fight(kFirst);
  open();
  EXPECT_EQ(shownStage(), nameOf(kFirst + 1));
  EXPECT_FALSE(find<Widget>("CCDupView", "panel/panDetail").isVisible());
  tapChallenge();
  play(0.3);
  ASSERT_TRUE(isOpen("NewDeployUI"));
  tap("NewDeployUI", "btnClose");
  fight(kFirst + 1);
  ASSERT_TRUE(isOpen(kPage));
  EXPECT_EQ(shownStage(), nameOf(kFirst + 2));
  EXPECT_TRUE(find<Widget>("CCDupView", "panel/panCb").isVisible());
  EXPECT_FALSE(find<Widget>("CCDupView", "panel/panDetail").isVisible());

  // Places count from 0, so place 2 is the stage kFirst + 2, the one the second victory opens.
  const auto isLocked = [](std::size_t place) {
    Widget& stage = *CellWindow::of(find<engine::ScrollView>(kPage, "panMap/scv"))->getItems()[place];
    return engine::get<Widget>(stage, "node/panBoard/imgLock").isVisible();
  };
  EXPECT_TRUE(isLocked(2)) << "its lock is falling";
  play(3);
  EXPECT_FALSE(isLocked(2));
  EXPECT_TRUE(isLocked(3));
}

TEST_F(HardDungeonTest, ALockedStageSaysWhy) {
  // Nothing has been beaten, so the fourth stage is locked. The page shows it all the same, gives
  // the reason, and its button opens no lineup.
  com_.openDungeonView(DungeonCom::Hard, kFirst + 3);
  play(0.3);
  EXPECT_EQ(find<Text>(kPage, "panBottom/panLock/txt").getString(), stringCfgCom.content("dup_hard_limit"));
  tapChallenge();
  play();
  EXPECT_FALSE(isOpen("NewDeployUI"));
}

TEST_F(HardDungeonTest, AMonthCardBringsMoreAttempts) {
  // Fights until the server refuses and counts the successes. Each battle is left before the next
  // challenge. Attempts add up over both calls, so the second returns only what the card adds: 10,
  // then 5 more.
  const auto fights = [this] {
    int count = 0;
    const engine::Value request = engine::Value::record({{"id", kFirst}});
    while (server_->perform(server_.player(), 22013, request)["code"].toInt() == 0) {
      server_->perform(server_.player(), 17003, {});
      ++count;
    }
    return count;
  };
  EXPECT_EQ(fights(), 10);
  server_.player().of<server::MonthCard>().end = server_->now() + 10;
  EXPECT_EQ(fights(), 5);
  com_.c2sGetHardDupInfo();
  play();
  // 15 attempts are used by now. Without the card 10 are allowed, and 10 - 15 must give 0 rather
  // than -5.
  EXPECT_EQ(com_.getRemainTimes(kFirst), 0) << "also when the card has ended meanwhile";
}

TEST_F(HardDungeonTest, SweepsGoOnUntilTheAttemptsAreUsedUp) {
  // Eight of the ten attempts, which leaves two for the sweeps. The ten tickets would last longer,
  // so it is the attempts that end the run.
  for (int i = 0; i < 8; ++i) fight(kFirst);
  server_.player().grant({{TOOL, kTicket, 10}});
  play();
  com_.openWipeOutView(kFirst);
  play();
  const int left = com_.getRemainTimes(kFirst);
  ASSERT_EQ(left, 2);
  tap(kSweeps, "panMain/panFoot/panBtn/btnMany");
  // The second tap must not start a run beside the first: two rows and two requests, one for each
  // attempt left.
  tap(kSweeps, "panMain/panFoot/panBtn/btnMany");
  play(3);
  EXPECT_EQ(rows(), 2);
  EXPECT_EQ(server_.requests(kSweep).size(), 2);
  EXPECT_EQ(com_.getRemainTimes(kFirst), 0);
  EXPECT_FALSE(find<Widget>(kSweeps, "panMain/panFoot/panBtn/btn1").isVisible());

  // Back on the page, the way leads to new attempts.
  Game->uiManager->closeAllView();
  com_.openDungeonView(DungeonCom::Hard, kFirst);
  play(0.3);
  tap(kPage, "panBottom/btnSecond");
  play();
  ASSERT_TRUE(isOpen("ModalDialog"));
  tap("ModalDialog", "panel/btn2");
  play();
  EXPECT_EQ(com_.getRemainTimes(kFirst), 10) << "as the question has said";
  const Value reset = Value::record({{"id", kFirst}});
  // The purchase above was today's reset, so a second one is refused by the server.
  EXPECT_NE(server_->perform(server_.player(), 22012, reset)["code"], Value(0)) << "once a day without VIP";
}

TEST_F(HardDungeonTest, ASweepThatFailsEndsTheRun) {
  fight(kFirst);
  com_.openWipeOutView(kFirst);
  play();
  // Takes all his tickets away. The lack is noticed in the client, so no sweep is requested.
  server_.player().spend({{TOOL, kTicket, static_cast<double>(Game->getNum(TOOL, kTicket))}});
  play();
  tap(kSweeps, "panMain/panFoot/panBtn/btn1");
  play(1);
  EXPECT_TRUE(isOpen("GainWayUI"));
  EXPECT_EQ(server_.requests(kSweep).size(), 0);
  // Removed so that it doesn't lie over the sweeps in the rest of the test.
  Game->uiManager->getLayer("GainWayUI")->destroy();

  server_.player().grant({{TOOL, kTicket, 10}});
  play();
  // The button can be used again only when the run is over, so it shows that a failure didn't
  // leave the run hanging.
  const auto button = [] { return find<Widget>(kSweeps, "panMain/panFoot/panBtn/btnMany").isEnabled(); };
  for (const auto& failure : {server::GameServer::Behaviour{.error = 1}, {.silent = true}}) {
    server_->behaviours[kSweep] = failure;
    tap(kSweeps, "panMain/panFoot/panBtn/btnMany");
    play(1);
    // A refusal is settled at once, while a missing answer has to be waited for until the client
    // gives up.
    play(failure.silent ? 20 : 0.1);
    EXPECT_EQ(rows(), 0);
    EXPECT_TRUE(button());
  }
}

}  // namespace
