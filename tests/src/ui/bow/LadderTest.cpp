/*
 * Plays the ladder from the player's side: finding an opponent, changing him, fighting, taking the
 * award of the day and being beaten by others. open() goes through the hub to the ladder, and from
 * there meet(), attack() and leaveBattle() follow each other in this order and end at the ladder
 * again. Slow or refused answers are set in the server's behaviours before the answer in question
 * is due, and cleared before normal play goes on.
 */
#include <string>

#include "config/BowSectionConfig.h"
#include "config/ShopConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/Arenas.h"
#include "server/fight/Lineup.h"
#include "support/OtherClient.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/deploy/DeployDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kHub = "BowListUI";
constexpr const char* kLadder = "BowUI";

class LadderTest : public TapTest {
 protected:
  LadderTest() {
    standAfter(150);
    settleIn();
  }
  void open() {
    Game->bowCom->openBowListUI(2);
    untilOpen(kHub);
    clickOn(kHub, "panMain/card2");
    untilOpen(kLadder);
  }
  static bool isShown(const char* path) { return find<Widget>(kLadder, path).isVisible(); }
  static std::string textOf(const char* path) { return find<Text>(kLadder, path).getString(); }
  std::int64_t attempts() { return server_.player().has(RECOVER, E_ROLE_RECOVER_ATTR::BOW_TIMES); }
  // The client's copy, unlike attempts(), which asks the server's player. After something that
  // happened on the server alone, reqToGetBowRank() has to fetch it first.
  std::int64_t score() { return Game->bowDB->getLastRankScore(); }

  /// Whoever is this strong meets players only.
  void beStrong() { setPower(1e8); }
  void meet() {
    clickOn(kLadder, "panMain/panCombat/btnFight");
    untilOpen(kLineup);
  }
  // Needs the lineup on top, as meet() leaves it.
  void attack() {
    clickOn(kLineup, "panMain/panBowAtk/btnBowBattle");
    confirm();
  }
  void leaveBattle() {
    watchBattle();
    clickOn(kResult, "Panel_ui/btn_close");
    untilOpen(kLadder);
    play(1);
  }
};

TEST_F(LadderTest, ASeasonIsPlayedByTaps) {
  beStrong();
  setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
  open();
  EXPECT_FALSE(textOf("panMain/panCombat/panSeason/txtName").empty());
  ask(
      Cmd::ladder_match, [this] { clickOn(kLadder, "panMain/panCombat/btnFight"); },
      [] { return Game->bowDB->getMatchData().has_value(); });
  untilOpen(kLineup);

  // Another opponent comes for nothing the first time.
  const std::string first = Game->bowDB->getMatchData()->nick;
  // The change is paid through the shop. If that is refused, the opponent must stay the same.
  server_->behaviours[Cmd::shop_buy] = {.error = 1};
  clickOn(kLineup, "panMain/panBowAtk/btnBowChange");
  play(2);
  EXPECT_EQ(Game->bowDB->getMatchData()->nick, first);
  server_->behaviours.clear();
  // The refusal may have left the player on the ladder. This button leads back to the opponent he
  // already has, without looking for a new one.
  if (!isOpen(kLineup)) clickOn(kLadder, "panMain/panCombat/btnLineup");
  untilOpen(kLineup);
  clickOn(kLineup, "panMain/panBowAtk/btnBowChange");
  play(3);
  EXPECT_NE(Game->bowDB->getMatchData()->nick, first);
  untilOpen(kLineup);

  const std::int64_t points = score();
  const std::int64_t tickets = attempts();
  attack();
  leaveBattle();
  // A win brings 10 points, costs one attempt and uses up the opponent, so the ladder offers to
  // find another.
  EXPECT_EQ(score(), points + 10);
  EXPECT_EQ(attempts(), tickets - 1);
  EXPECT_FALSE(Game->bowDB->getMatchData());
  EXPECT_TRUE(isShown("panMain/panCombat/btnFight"));

  // What the grade earns, today and tomorrow.
  for (int day = 0; day < 2; ++day) {
    clickOn(kLadder, "panMain/panTabs/tabAward");
    const std::int64_t stones = server_.player().has(ASSETS, E_CURRENCY_ATTR::SPIRIT_STONE);
    const auto take = [this] {
      clickOn(kLadder, "panMain/panAward/btnTake");
      confirm();
    };
    ask(26002, take, [] { return Game->bowDB->getLastRankAwardState() == BoxState::Got; });
    EXPECT_FALSE(isShown("panMain/panAward/btnTake"));
    EXPECT_GT(server_.player().has(ASSETS, E_CURRENCY_ATTR::SPIRIT_STONE), stones);
    server_->clockAhead += 86400;
    // The client has to ask for its rank again to learn that the award can be taken once more on
    // the new day.
    Game->bowCom->reqToGetBowRank();
    play(1);
  }

  // The next season begins further down.
  const std::int64_t atLast = score();
  server_->clockAhead += 7 * 86400.0;
  // Both are asked for: the count of battles comes with the data, the score with the rank.
  Game->bowCom->reqToGetBowData();
  Game->bowCom->reqToGetBowRank();
  play(1);
  EXPECT_LT(score(), atLast);
  EXPECT_EQ(Game->bowDB->getBowData().all_combat_times, 0);
}

/// Players meet each other there, not only neighbours.
TEST_F(LadderTest, TwoPlayersMeet) {
  constexpr int kAnother = 997;
  constexpr int kFight = 26004;
  const auto mei = server_.join("mei");
  open();
  server::Player& rival = server_->getPlayer("mei");
  // Each further opponent may cost her gold, and she may need many.
  rival.grant({{ASSETS, E_CURRENCY_ATTR::GOLD, 1e6}});
  const auto hasMet = [&] { return mei->records[Cmd::ladder_match]["nick"] == Value(server_.player().name); };
  mei->send(Cmd::ladder_match, {0});
  play(0.5);
  // Whom she meets isn't certain, so she changes her opponent until it is this player, up to 40
  // times. The assertion below tells if it never was.
  for (int i = 0; i < 40 && !hasMet(); ++i) {
    mei->send(Cmd::shop_buy, {ShopConfig.page(kAnother), kAnother, 1});
    play(0.2);
  }
  ASSERT_TRUE(hasMet());
  // She is made strong after they have met, since strength also has a say in who is met.
  rival.grant({{PLAYER, E_BASE_ATTR::POWER, 1e8}});
  const std::int64_t points = score();
  mei->send(kFight, {0});
  play(1);
  EXPECT_EQ(mei->records[kFight]["code"], Value(0));
  // The loss is known at once without asking, whereas the score has to be fetched.
  EXPECT_TRUE(Game->bowDB->bowDefLoseRed());
  Game->bowCom->reqToGetBowRank();
  play(0.5);
  EXPECT_LT(score(), points);
}

/// The opponent comes late, and the player has gone elsewhere: his lineup doesn't open over that.
TEST_F(LadderTest, WhoHasGoneElsewhereIsLeftAlone) {
  beStrong();
  open();
  server_->behaviours[Cmd::ladder_match] = {.delay = 1.5};
  clickOn(kLadder, "panMain/panCombat/btnFight");
  clickOn(kLadder, "panMain/panCombat/btnRecords");
  untilOpen("BowRecordUI");
  // Long enough for the late opponent to arrive. He is kept, but his lineup stays closed until the
  // player asks for it.
  play(5);
  EXPECT_TRUE(Game->bowDB->getMatchData());
  EXPECT_FALSE(isOpen(kLineup));
  leave("BowRecordUI", "panMain/btnClose");
  clickOn(kLadder, "panMain/panCombat/btnLineup");
  untilOpen(kLineup);
}

/// His battle is slow to come, and he taps again: the second lineup neither lies over it nor waits behind it.
TEST_F(LadderTest, WhoIsImpatientComesBackToTheLadder) {
  beStrong();
  open();
  // The battle's answer takes 1.5 seconds. With 0 the answer to 18004 comes before it, while the
  // ladder is still in view; with 3 it comes after the battle has opened. The lineup must stay
  // away in both cases.
  for (const double delay : {0.0, 3.0}) {
    SCOPED_TRACE(delay);
    meet();
    server_->behaviours[26004] = {.delay = 1.5};
    attack();
    server_->behaviours[18004] = {.delay = delay};
    clickOn(kLadder, "panMain/panCombat/btnLineup");
    untilOpen("BattleView");
    play(3);
    EXPECT_FALSE(isOpen(kLineup));
    // The next round begins with a new meeting, which should not be slowed down by this one.
    server_->behaviours.clear();
    leaveBattle();
    EXPECT_FALSE(isOpen(kLineup));
  }
}

TEST_F(LadderTest, WithoutAttemptsTheyAreOffered) {
  open();
  setAmount(RECOVER, E_ROLE_RECOVER_ATTR::BOW_TIMES, 0);
  setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
  play(1);
  clickOn(kLadder, "panMain/panCombat/btnFight");
  untilOpen(kQuestion);
  // Agreeing buys one attempt and does no more: no opponent is looked for until the player taps
  // again.
  confirm();
  play(1);
  EXPECT_EQ(attempts(), 1);
  EXPECT_FALSE(Game->bowDB->getMatchData());
}

/// Who is beaten while he is away learns it once, and on this device only once.
TEST_F(LadderTest, LossesAreToldAndSharedInTheChat) {
  setPower(1);
  // Tries up to nine attacks, a minute apart, and stops at the first loss that the client hears
  // of.
  for (int i = 0; i < 9 && !Game->bowDB->bowDefLoseRed(); ++i) {
    server_->clockAhead += 60;
    server::attackOnLadder(*server_.operator->(), server_.player());
    play(0.5);
  }
  ASSERT_TRUE(Game->bowDB->bowDefLoseRed());
  open();
  // The records open without a tap because there is a loss to tell, and seeing them takes the mark
  // away.
  untilOpen("BowRecordUI");
  EXPECT_FALSE(Game->bowDB->bowDefLoseRed());
  const auto& records = Game->bowDB->getBowRecord(Arena::ladder);
  ASSERT_FALSE(records.empty());
  // The field holds the change and not a place, so a loss is below zero.
  EXPECT_LT(records.front().new_rank, 0);
  EXPECT_FALSE(records.front().isWin);
  // The same records arrive a second time and must not bring the mark back.
  Game->bowCom->reqBowRecord();
  play(1);
  EXPECT_FALSE(Game->bowDB->bowDefLoseRed());
}

}  // namespace
