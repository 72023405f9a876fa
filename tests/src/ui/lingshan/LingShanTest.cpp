/*
 * Checks the way up a mountain, where each round is a fight followed by a treasure and
 * BowLundaoConfig.MaxId() is the last round. The first five tests go through the windows with
 * taps, while the last three send the commands to the server directly. The power set at a given
 * moment matters throughout: it decides the player's own fight, and it is also the measure for the
 * opponent who is met next. The helpers therefore set it before they act, and are called in the
 * order setOut(), fight(), openTreasure().
 */
#include <string>

#include "config/BowLundaoConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/Lineups.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/deploy/DeployCom.h"
#include "ui/lingshan/LingShanCom.h"

namespace {

using engine::Value;
using engine::Widget;
using server::GameServer;
using namespace E_ROLE_ATTR_TYPE;
using namespace E_LING_SHAN_STATE;

constexpr const char* kMountain = "CCLingShanUI";
constexpr const char* kRewards = "GetGoodsView";
constexpr const char* kSettlement = "DupJieSuan";

/// A player before the mountain. Opponents are as strong as he was when he met them.
class LingShanTest : public TapTest {
 protected:
  LingShanTest() {
    setPower(kStrong);
    settleIn();
    open();
  }

  static void open() { Game->lingshanCom->openLingShanUI(); }
  static void act() { tap(kMountain, "panFoot/btnBattle"); }
  // Starts a way from the mountain window and ends with the first opponent in place. The power
  // must drop before the question is confirmed, or he would be measured by kStrong.
  void setOut() {
    untilOpen(kMountain);
    act();
    untilOpen(kQuestion);
    setPower(kWeak);  // so is the first opponent
    confirm();
    play(4);
  }
  // The opponent has his strength already, so the power set here changes only the player's side:
  // kStrong is a thousand times the kWeak by which the opponent was measured, and 1 is sure to
  // lose.
  void fight(double power) {
    setPower(power);
    act();
    fightOut();
    play(4.5);
  }
  /// He goes on until he has no HP left.
  void beBeaten() {
    // One defeat need not end the way, as HP may be left. The limit of ten keeps a settlement that
    // never opens from hanging the test.
    for (int tries = 0; tries < 10 && !isOpen(kSettlement); ++tries) fight(1);
    ASSERT_TRUE(isOpen(kSettlement));
  }
  // Taking the treasure brings the next opponent, so the player is made weak first; otherwise the
  // power left over from fight() would be the measure. The rewards have to be closed before that
  // opponent comes.
  void openTreasure() {
    setPower(kWeak);
    act();
    untilOpen(kRewards);
    leave(kRewards, "panel/btn");
    play(4);
  }
  static bool isShown(const char* path) { return find<Widget>(kMountain, path).isVisible(); }
  static std::string settlement() {
    return find<engine::Text>(kSettlement, "panel/panbg/panColumn/txt").getString();
  }

  static constexpr int kLeaveBattle = 17003;
  static constexpr double kStrong = 1e8;
  static constexpr double kWeak = 1e5;
  LingShanCom& com_ = *Game->lingshanCom;
};

TEST_F(LingShanTest, AllRoundsAreClimbedByTaps) {
  untilOpen(kMountain);
  EXPECT_TRUE(isShown("panSky/panTaoist"));
  EXPECT_EQ(com_.GetRedNum(), 3);
  ask(
      Cmd::lingshan_battle,
      [this] {
        // The question may still be open when this step runs again, and then it only needs its
        // answer.
        if (!isOpen(kQuestion)) clickOn(kMountain, "panFoot/btnBattle");
        setPower(kWeak);
        confirm();
      },
      [this] { return com_.GetStatus() == Fighting; });
  act();  // while the opponent is still on his way
  play(4);
  EXPECT_FALSE(isOpen(kLineup));
  EXPECT_EQ(com_.GetRedNum(), 3) << "one less, but on his way";

  // Rounds count from 1 up to and including MaxId(). The treasure of the last one leads straight
  // to the settlement, which is expected after the loop.
  for (int round = 1; round <= BowLundaoConfig.MaxId(); ++round) {
    ASSERT_EQ(com_.GetBattleInfo().battle_round, round);
    ASSERT_TRUE(isShown("panSky/panOpponent"));
    fight(kStrong);
    ASSERT_TRUE(isShown("panSky/panTreasure")) << round;
    clickOn(kMountain, "panFoot/btnReset");
    EXPECT_FALSE(isOpen(kSettlement)) << "with a treasure waiting";
    openTreasure();
  }
  ASSERT_TRUE(isOpen(kSettlement));
  EXPECT_EQ(settlement(), stringCfgCom.content("ling_shan_tips9"));
  leave(kSettlement, "panel/panbg/btnClose");
  EXPECT_TRUE(isShown("panSky/panTaoist"));
  EXPECT_EQ(server_.requests(Cmd::lingshan_leave).size(), 1);
}

TEST_F(LingShanTest, WhoIsBeatenIsPaidOff) {
  setOut();
  beBeaten();
  // No round was won, so the text is filled with 0 and the last round.
  EXPECT_EQ(settlement(), stringCfgCom.contentfmt("ling_shan_tips10", 0, BowLundaoConfig.MaxId()));
  EXPECT_EQ(server_.requests(Cmd::lingshan_leave).size(), 1);
  leave(kSettlement, "panel/panbg/btnClose");
  EXPECT_EQ(com_.GetStatus(), NotStarted);
}

/// The way goes on from wherever an answer was refused, lost or cut off.
TEST_F(LingShanTest, EachStepCanBeRepeated) {
  setOut();
  // The fight is won, but the server leaves the report that it was seen unanswered, so the window
  // must stay with the opponent.
  server_->behaviours[Cmd::lingshan_seen].silent = true;
  fight(kStrong);
  EXPECT_TRUE(isShown("panSky/panOpponent")) << "he hasn't seen yet how he has won";
  server_->behaviours.clear();
  play(15);
  // With the server answering again, the same button makes up for the lost step: no lineup opens
  // for another fight, and the treasure appears.
  act();
  play(4);
  EXPECT_FALSE(isOpen(kLineup));
  EXPECT_TRUE(isShown("panSky/panTreasure"));

  setPower(kWeak);
  ask(
      Cmd::lingshan_treasure, [] { act(); }, [this] { return com_.GetStatus() == Fighting; });
  untilOpen(kRewards);
  leave(kRewards, "panel/btn");
  play(4);
  EXPECT_TRUE(isShown("panSky/panOpponent"));

  ask(
      Cmd::lingshan_leave,
      [this] {
        clickOn(kMountain, "panFoot/btnReset");
        confirm();
      },
      [] { return isOpen(kSettlement); });
  // He has won one round and leaves in front of the second opponent, and the text is filled with
  // 2.
  EXPECT_EQ(settlement(), stringCfgCom.contentfmt("ling_shan_tips8", 2, BowLundaoConfig.MaxId()));
}

/// Companions in a treasure don't open the window whose end the next opponent waits for.
TEST_F(LingShanTest, TheNextOpponentComesWithoutAWindow) {
  setOut();
  fight(kStrong);
  // Stands in for the server's own handler: it pushes the state of round 2 and accepts the
  // command, but sends no rewards. The client has to bring on the next opponent without a rewards
  // window being closed.
  server_->commands[Cmd::lingshan_treasure] = [](server::Player& player, const Value&) {
    const Value run = Value::record({{"battle_round", 2}, {"hp_left", 5}, {"hp_max", 9}, {"nick", "x"}});
    player.push(Cmd::lingshan_info, Value::record({{"state", 1}, {"battle_info", Value::list({run})}}));
    return Value::record({{"code", 0}});
  };
  act();
  play(8);
  EXPECT_TRUE(isShown("panSky/panOpponent"));
  EXPECT_TRUE(isShown("panFoot/btnBattle"));
}

TEST_F(LingShanTest, FurtherAttemptsAreBought) {
  setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 10000);
  // Three ways use up the three attempts a player starts with. The next tap therefore leads to a
  // question, and confirming it adds one attempt.
  for (int way = 1; way <= 3; ++way) {
    setOut();
    beBeaten();
    leave(kSettlement, "panel/panbg/btnClose");
  }
  EXPECT_EQ(com_.GetRedNum(), 0);
  act();
  untilOpen(kQuestion);
  confirm();
  play(1);
  EXPECT_EQ(com_.GetLeftTime(), 1);
}

/// Measured by the player's own power, most ways end shortly before the top.
TEST_F(LingShanTest, OpponentsAreInBalance) {
  server::Player& player = server_.player();
  constexpr int kWays = 3;
  int rounds = 0;
  setPower(5e5);
  for (int way = 0; way < kWays; ++way) {
    // The first lingshan_battle sets out on the way; the same command inside the loop starts a
    // fight.
    server_->perform(player, Cmd::lingshan_battle, {});
    while (true) {
      server_->perform(player, Cmd::lingshan_battle, {});
      server_->perform(player, kLeaveBattle, {});
      // The treasure is refused after a lost fight, so a way counts its rounds up to the first
      // defeat, even if HP is left.
      if (isRefused(server_->perform(player, Cmd::lingshan_treasure, {}))) break;
      ++rounds;
    }
    server_->perform(player, Cmd::lingshan_leave, {});
  }
  // The bounds are sums over all ways: with three of them at least 36 rounds, an average of 12,
  // yet fewer than if each had reached the top.
  EXPECT_GE(rounds, 12 * kWays);
  EXPECT_LT(rounds, BowLundaoConfig.MaxId() * kWays);
}

TEST_F(LingShanTest, OpponentsAreNoWeakerForWhoLeavesHisBestAtHome) {
  server::Player& player = server_.player();
  const server::StoredLineup all = findLineup(player);
  // Without a talisman in the full lineup, leaving them out below would prove nothing.
  ASSERT_NE(all.talismans.front(), 0);
  // Stores the lineup for both kinds, sets out, reads the power of the first opponent and leaves
  // again, so that the next call meets a new one.
  const auto meet = [&](const server::StoredLineup& lineup) {
    for (const int kind : {E_DEPLOY_TYPE::ATTENDANT, E_DEPLOY_TYPE::LING_SHAN}) {
      server::StoredLineup& own = player.of<server::Lineups>().own[kind] = lineup;
      // The assignment has copied the kind of the source lineup as well, so it is put right for
      // this slot.
      own.kind = kind;
    }
    server_->perform(player, Cmd::lingshan_battle, Value());
    const Value run = server_->perform(player, Cmd::lingshan_info, Value())["battle_info"][0];
    server_->perform(player, Cmd::lingshan_leave, Value());
    return run["opp_power"].toInt();
  };
  const std::int64_t usual = meet(all);
  EXPECT_GT(usual, 0);
  EXPECT_EQ(meet({.companions = all.companions}), usual);
  EXPECT_EQ(meet({.companions = {all.companions.front()}}), usual);
}

/// Another version of the tables has fewer rounds than he has won.
TEST_F(LingShanTest, AWayThatHasBecomeShorterEndsThere) {
  server::Player& player = server_.player();
  setPower(kWeak);
  server_->perform(player, Cmd::lingshan_battle, {});
  setPower(kStrong);
  const auto win = [&] {
    server_->perform(player, Cmd::lingshan_battle, {});
    server_->perform(player, kLeaveBattle, {});
    ASSERT_FALSE(isRefused(server_->perform(player, Cmd::lingshan_treasure, {})));
  };
  for (int round = 1; round <= 3; ++round) win();
  // Three rounds are won when the table shrinks to two. The fourth can still be fought and its
  // treasure taken, but then the state must be Done instead of leading to a fifth, and leaving
  // must still work.
  BowLundaoConfig.load("id,box\nint,int\n1,1\n2,1\n");
  win();
  EXPECT_EQ(server_->perform(player, Cmd::lingshan_info, {})["state"], Value(Done));
  EXPECT_FALSE(isRefused(server_->perform(player, Cmd::lingshan_leave, {})));
}

}  // namespace
