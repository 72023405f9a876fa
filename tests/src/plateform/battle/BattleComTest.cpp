/*
 * Plays whole battles through BattleCom, from the server's message to the result screen and back
 * to the scene below. Reports are pushed like answers of the server, then time is played until the
 * wanted screen opens. While a battle runs it locks messages, changes the scene and may be paused
 * from outside; expectFreedom checks that all of this is undone, and tests that see a battle off
 * end with it.
 */
#include "data/LoginCom.h"
#include "engine/scene/Director.h"
#include "engine/widgets/ListView.h"
#include "plateform/battle/models/BattleCom.h"
#include "server/Battles.h"
#include "server/Player.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "support/SampleBattle.h"
#include "types/CommType.h"
#include "ui/perform/PerformMgr.h"
#include "ui/role/PlayerDB.h"

namespace {

using engine::Value;

constexpr int kLeave = 17003;
constexpr int kEliteStage = 100001;

class BattleComTest : public PlayTest, public OnScreen {
 protected:
  static constexpr int kOldBattle = 17000;
  static constexpr int kNewBattle = 17001;

  BattleComTest() { Game->openGameWithIdx(SCENCE_ID::PLATEFORM); }

  // Wraps the report in a list, as the message carries it, and plays so that the client handles
  // it. A code other than 0 stands for a refusal.
  void push(const Value& report, int command = kNewBattle, int code = 0) {
    server_.player().push(command, Value::record({{"code", code}, {"battle", Value::list({report})}}));
    play();
  }
  void playUntil(const char* screen) {
    // At most 600 steps of 0.1, a minute of play. The assertion after it leaves only this helper,
    // not the test that called it.
    for (int i = 0; i < 600 && !isOpen(screen); ++i) play(0.1);
    ASSERT_TRUE(isOpen(screen)) << screen;
  }
  /// The buttons appear with the effect.
  void tapResult(const char* button) {
    play(2);
    tap("BattleResultUI", button);
  }
  static bool isInBattle() { return Game->getScenceIdx() == SCENCE_ID::BATTLE; }
  /// Nothing that a battle holds is left.
  static void expectFreedom() {
    EXPECT_FALSE(isInBattle());
    EXPECT_FALSE(Game->pfmMgr->isLockMsg());
    EXPECT_EQ(engine::director().getTimeScale(), 1);
    EXPECT_EQ(battle_().getReplay(), nullptr);
    EXPECT_FALSE(battle_().getOuterPauseBat());
    EXPECT_FALSE(isOpen("BattleView"));
    EXPECT_FALSE(isOpen("BattleResultUI"));
  }
  static BattleCom& battle_() { return *Game->battleCom; }
};

TEST_F(BattleComTest, ABattlePlaysToItsResultAndTheSceneBelowReturns) {
  // Remembered before the battle covers it, to compare the very same object at the end.
  engine::Node* const below = Game->getNowScenceObj();
  push(sampleBattle());
  EXPECT_TRUE(isInBattle());
  EXPECT_TRUE(Game->pfmMgr->isLockMsg());
  playUntil("BattleResultUI");
  tapResult("Panel_ui/btn_replay");
  play();
  EXPECT_FALSE(isOpen("BattleResultUI"));
  EXPECT_TRUE(Game->pfmMgr->isLockMsg());
  playUntil("BattleView");
  // A replay may be skipped although it has only just begun, so the test ends it at once.
  EXPECT_TRUE(battle_().getRules().checkCanTiaoguo());
  battle_().onGameFinish(0);
  EXPECT_TRUE(isOpen("BattleResultUI"));
  tapResult("Panel_ui/btn_close");
  play();
  expectFreedom();
  EXPECT_EQ(Game->getNowScenceObj(), below);
  // The battle was shown twice, but the server is told of leaving just once.
  EXPECT_EQ(server_.requests(kLeave).size(), 1);
}

TEST_F(BattleComTest, ARefusedBattleOpensNothing) {
  push(sampleBattle(), kNewBattle, 101);
  push(sampleBattle(), kOldBattle, 101);
  // The third message is accepted but brings no battle, which has to end like a refusal.
  server_.player().push(kNewBattle, Value::record({{"code", 0}}));
  play();
  expectFreedom();
}

TEST_F(BattleComTest, OnlyTheResultOfAQuickBattleShows) {
  // A use_quick_item of 0 is what makes the battle quick, so the result is there without
  // playUntil.
  push(sampleBattle({{"scene_id", kEliteStage}, {"use_quick_item", 0}}));
  play();
  EXPECT_TRUE(isOpen("BattleResultUI"));
  tapResult("Panel_ui/btn_close");
  play();
  expectFreedom();
}

TEST_F(BattleComTest, ADefeatShowsTheWayToMorePower) {
  server::Lineup weak = server::lineupOf(server_.player());
  weak.power = 1;
  const server::Challenge hopeless{.challenger = weak,
                                   .defender = server::monstersOf(kEliteStage),
                                   .scene = kEliteStage,
                                   .isSkipped = true};
  // The server fights this battle itself instead of pushing a sample, so the defeat comes from a
  // power of 1 against the stage's monsters.
  server_->battles.start(server_.player(), hopeless);
  play(2);
  const auto& tips = find<engine::ListView>("BattleResultUI", "Panel_ui/Panel_failed/Panel_tips/listTips");
  ASSERT_EQ(tips.getItems().size(), 3) << "the first top-up, the manual and what others advise";
  EXPECT_TRUE(engine::get<engine::Widget>(*tips.getItems()[0], "imgRed").isVisible())
      << "he hasn't seen it yet";
  // Item 1 is the manual. One tap has to close the result, end the battle and open the manual's
  // screen.
  tap(engine::get<engine::Widget>(*tips.getItems()[1], "sender"));
  play(0.5);
  expectFreedom();
  EXPECT_TRUE(isOpen("CCPowerManual"));
}

TEST_F(BattleComTest, AfterADefeatTheWaysToMorePowerKeepClearOfAwards) {
  const Value me = Value::record({{"attend_id", Game->playerDB->getPlayerUid()}});
  const Value award = Value::record({{"type", 1}, {"subtype", 1}, {"value", 100}});
  // A defeat that still pays: result 0 brings the tips, and the award brings the reward list next
  // to them.
  push(sampleBattle({{"a_bat_info", me}, {"result", 0}, {"award", Value::list({award})}}));
  playUntil("BattleResultUI");
  play(2);
  float above = 1136;
  for (const char* path :
       {"Panel_win/Panel_reward/listReward", "Panel_failed/Panel_tips/listTips", "btn_close"}) {
    const auto& widget = find<engine::Widget>("BattleResultUI", ("Panel_ui/" + std::string(path)).c_str());
    ASSERT_TRUE(widget.isShow()) << path;
    // Goes from top to bottom with y growing upwards: each widget's upper edge may not lie above
    // the lower edge of the one before. If one ends at 600, the next may begin at 600 or 590 but
    // not at 610.
    EXPECT_LE(widget.convertToWorld({0, widget.getContentHeight()}).y, above) << path;
    above = widget.convertToWorld({0, 0}).y;
  }
}

TEST_F(BattleComTest, AStoryHoldsItsBattle) {
  int ready = 0;
  // The callback tells the story that the battle stands ready and waits; it has to come exactly
  // once.
  battle_().outerPauseBat(true, {this, [&ready] { ++ready; }});
  push(sampleBattle());
  playUntil("BattleView");
  // Longer than a pause by chance, to show that the battle doesn't go on by itself.
  play(10);
  EXPECT_EQ(ready, 1);
  EXPECT_FALSE(isOpen("BattleResultUI"));
  battle_().outerStartBat();
  playUntil("BattleResultUI");
}

/// Whoever is thrown out finds his next battle as usual, whenever it happens.
TEST_F(BattleComTest, ALogoutAtAnyMomentLeavesNothingBehind) {
  for (const double moment : {0.0, 1.0, 2.5, 4.0, 6.0, 9.0}) {
    SCOPED_TRACE(moment);
    // Only 6 and 9 are above 5, so the last two rounds are thrown out of a held battle and the
    // first four out of a running one.
    battle_().outerPauseBat(moment > 5, {});
    push(sampleBattle());
    play(moment);
    Game->loginCom->doChangeToLoginScence();
    play(1);
    expectFreedom();
    // Closes the connection before the scene is opened again, so that each round starts from a new
    // login.
    Game->closeNetWork();
    play(0.5);
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
  }
}

}  // namespace
