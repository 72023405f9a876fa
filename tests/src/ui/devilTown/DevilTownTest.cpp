/*
 * Plays the halls of DevilTown through the game's own screens against a scripted server, and
 * compares what the screens show with what client and server hold. The fixture sets up the player
 * and offers shared steps: open reaches the halls, enter starts a run, fight plays one stage. Some
 * tests tap their way, others call server_->perform, which acts on the server without the client
 * asking; that is how lost answers and new logins are staged. A failure put into
 * server_->behaviours stays in force until it is replaced or cleared, so it has to be cleared
 * before a normal answer is needed.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "config/DungeonConfig.h"
#include "config/EliteDupConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "server/DevilTown.h"
#include "server/Lineups.h"
#include "server/fight/Lineup.h"
#include "support/ScriptedNetwork.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/tool/ToolCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kHalls = "DvtView";
constexpr const char* kRun = "DevilDetail";
constexpr const char* kCards = "ExtraAward";
constexpr const char* kSweep = "DvtWipeOut";
constexpr const char* kSettlement = "DupJieSuan";
constexpr int kState = 22100;
constexpr int kEnter = 22101;
constexpr int kChallenge = 22102;
constexpr int kCardsPush = 22103;
constexpr int kTurn = 22104;
constexpr int kSweepHall = 22105;
constexpr int kEnd = 22106;

/// A strong player who knows the first hall.
class DevilTownTest : public TapTest {
 protected:
  // Progress and power are set before the dungeon data are requested, because the halls on offer
  // follow from the progress. Hall 1 counts as entered, so entering it again is not free:
  // left_time is 5 afterwards, against 6 after the free first entry in NewcomersTrainFirst.
  DevilTownTest() {
    skipTales();
    standAfter(150);
    setPower(1e7);
    know({.entered = {server::kTrainingHall, 1}});
    Game->dungeonCom->reqGetDungeonData();
    play(5);  // until it is known what is open
  }

  // Replaces the player's whole record on the server, so a field that is left out falls back to
  // its default: know({}) makes him someone who has entered and cleared nothing.
  void know(const server::DevilTownHalls& halls) { server_.player().of<server::DevilTownHalls>() = halls; }
  /// By the screen that tells where charms can be found.
  void open() {
    constexpr int kCharms = 10112;
    Game->toolCom->openGainWayUI({TOOL, kCharms});
    untilOpen("GainWayUI");
    const auto ways = CellWindow::of(find<engine::ScrollView>("GainWayUI", "panMain/scvWays"))->getItems();
    // Rows without btnGo lead nowhere and are passed over. The result of find_if is used
    // unchecked, so the list must hold at least one row with the button.
    const auto isPlace = [](Widget* way) { return engine::find<Widget>(*way, "btnGo") != nullptr; };
    tap(engine::get<Widget>(**std::ranges::find_if(ways, isPlace), "btnGo"));
    untilOpen(kHalls);
  }
  // Doesn't wait for the run to open, so that it also serves where the entry is locked or its
  // answer gets lost. Tests that go on inside the run call untilOpen(kRun) next.
  void enter() {
    clickOn(kHalls, "panFoot/panBtn/btnChallenge");
    confirm();
  }
  // Needs the run's screen to be open and plays a single stage, won or lost. The second at the end
  // lets the screens that follow the battle settle before anything is checked.
  void fight() {
    clickOn(kRun, "panel/btnStart");
    fightOut();
    play(1);
  }
  static std::string textOf(const char* screen, const char* path) {
    return find<Text>(screen, path).getString();
  }
  static bool isShown(const char* screen, const char* path) { return find<Widget>(screen, path).isVisible(); }

  // Both refer to the objects of the running game, so each read sees the present state. Tests read
  // through them even after Game->resetData(), which therefore has to empty these objects rather
  // than replace them.
  DevilTownCom& com_ = *Game->dvTownCom;
  const DevilTownDB& db_ = com_.getDB();
};

TEST_F(DevilTownTest, AHallIsFoughtThroughByTaps) {
  open();
  EXPECT_EQ(textOf(kHalls, "panGate/txtTitle"), EliteDupConfig.name(1));
  ask(
      kEnter, [this] { enter(); }, [] { return isOpen(kRun); });
  EXPECT_EQ(db_.getDupData().left_time, 5);

  // Refused, lost and cut off: the run stays where it is.
  for (const auto& failure : {server::GameServer::Behaviour{.error = 1}, {.silent = true}}) {
    server_->behaviours[kChallenge] = failure;
    clickOn(kRun, "panel/btnStart");
    untilOpen(kLineup);
    startBattle();
    // Long enough for the unanswered request to be given up too, so that one check serves both
    // failures.
    play(20);
    EXPECT_FALSE(isOpen("BattleView"));
    EXPECT_EQ(textOf(kRun, "panTitle/panPgs/txt"), "1/10");
  }
  server_->behaviours.clear();

  fight();
  ASSERT_TRUE(isOpen(kRun));
  EXPECT_EQ(textOf(kRun, "panTitle/panPgs/txt"), "2/10");

  // He looks at his companions and at how others have fought here, and leaves. The run waits for him.
  clickOn(kRun, "panel_function/btnHero");
  leave("attendantDetailUI", "panMain/btnClose");
  clickOn(kRun, "btnStrategy");
  leave("StrategyView", "panMain/btnClose");
  clickOn(kRun, "panel/btnPause");
  EXPECT_FALSE(isOpen(kHalls));
  open();
  // The halls were asked for, but a run is under way: its screen comes up again with them, at the
  // stage where he paused.
  ASSERT_TRUE(isOpen(kRun));
  // Stage 1 was won above, so these nine fights, 2 to 10, finish the hall. The last victory closes
  // the run's screen by itself and leaves the halls.
  for (int stage = 2; stage <= 10; ++stage) fight();
  EXPECT_FALSE(isOpen(kRun));
  EXPECT_TRUE(isOpen(kHalls));
  EXPECT_TRUE(db_.isPass(1));

  // The cards: the first one is free, the others have their price.
  untilOpen(kCards);
  const auto gold = [] { return Game->getNum(ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND); };
  setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
  play();
  // Read after play() has brought the 1000 gold to the client. Taken earlier, the differences
  // below would contain that gift as well as the prices.
  const std::int64_t before = gold();
  // A place of 0 means that the card still lies face down, so this counts the cards turned so far.
  const auto turned = [this] {
    return std::ranges::count_if(db_.getExtraAwards(),
                                 [](const ExtraAward& award) { return award.place != 0; });
  };
  ask(
      kTurn, [] { tap(kCards, "panMain/p2/back"); }, [&] { return turned() == 1; });
  play(2);
  EXPECT_EQ(gold(), before);
  EXPECT_TRUE(isShown(kCards, "panMain/p2/item"));
  EXPECT_FALSE(isShown(kCards, "panMain/p1/item"));
  clickOn(kCards, "panMain/p1/back");
  ASSERT_TRUE(isOpen(kQuestion));
  confirm();
  play(2);
  EXPECT_EQ(gold(), before - 20);
  // Two cards are turned by now, the free one and the one for 20. This button turns the other two
  // for 70 together, so 90 are spent in all and turned() goes from 2 to 4.
  clickOn(kCards, "panMain/btnGet");
  confirm();
  play(2);
  EXPECT_EQ(gold(), before - 20 - 70);
  EXPECT_EQ(turned(), 4);
  leave(kCards, "panMain/btnCancel");
}

TEST_F(DevilTownTest, ACardThatIsntThereTurnsNothing) {
  // The state of a card is the place where it was turned, or 0 while it lies face down. Both cards
  // of a push get the same state.
  const auto push = [this](int place) {
    const Value card = Value::record({{"type", TOOL}, {"tid", 10036}, {"num", 1}, {"state", place}});
    server_.player().push(kCardsPush, Value::record({{"awards", Value::list({card, card})}}));
    play(0.3);
  };
  push(0);
  Game->dvTownCom->openExtraAwardView();
  untilOpen(kCards);
  // The screen has four cards, so place 9 names none of them. The push must pass without an effect
  // on the open screen.
  push(9);
  EXPECT_TRUE(isOpen(kCards));
}

TEST_F(DevilTownTest, WhoHasNoHpLeftIsPaidOff) {
  // Replaces the fixture's 1e7 with far too little for a whole hall, so that the run ends by
  // defeat.
  setPower(1500);
  open();
  enter();
  untilOpen(kRun);
  const std::int64_t silver = Game->getNum(ASSETS, E_CURRENCY_ATTR::SILVER);
  // Stops as soon as the settlement appears. The bound of ten, as many as the hall has stages,
  // keeps the test from going on forever if it never does.
  for (int tries = 0; tries < 10 && !isOpen(kSettlement); ++tries) fight();
  ASSERT_TRUE(isOpen(kSettlement));
  // Nobody has tapped to give up: the client asks for the end by itself, and must do so once. The
  // silver may stay as it was, since he may have won nothing, and no hall is left in the data.
  EXPECT_EQ(server_.requests(kEnd).size(), 1);
  EXPECT_GE(Game->getNum(ASSETS, E_CURRENCY_ATTR::SILVER), silver);
  EXPECT_FALSE(db_.getStateEnd());
  EXPECT_EQ(db_.getDupData().eli_dup_id, 0);
}

TEST_F(DevilTownTest, AnEntryWhoseAnswerIsLostLeadsIntoTheRun) {
  open();
  server_->behaviours[kEnter].silent = true;
  enter();
  server::Player& player = server_.player();
  server_.session().close();
  // Does what the lost request would have done, so the run exists on the server while the client
  // doesn't know of it. The session is closed first, which makes the client learn of the run only
  // by connecting again.
  server_->perform(player, kEnter, Value::record({{"id", 1}}));
  server_->behaviours.clear();
  play(20);
  EXPECT_FALSE(isOpen(kRun));
  // By now the client has heard of the run. The same taps open it instead of asking for another
  // entry, which would cost an attempt.
  enter();
  EXPECT_TRUE(isOpen(kRun));
  EXPECT_EQ(server_.requests(kEnter).size(), 1);
}

TEST_F(DevilTownTest, ACardThatWasTurnedStaysTurnedAfterANewLogin) {
  know({.entered = {1}, .cleared = {1}});
  setAmount(TOOL, kSweepTicket, 20);
  server::Player& player = server_.player();
  server_->perform(player, kSweepHall, Value::record({{"id", 1}}));
  server_->perform(player, kTurn, Value::record({{"place", 1}}));
  // Closing the session and emptying the client's data stands for a new login. Whatever is known
  // about the cards afterwards must have come from the server.
  server_.session().close();
  Game->resetData();
  play(20);
  const auto isTurned = [](const ExtraAward& award) { return award.place != 0; };
  EXPECT_EQ(std::ranges::count_if(db_.getExtraAwards(), isTurned), 1) << "the next one isn't free";
}

TEST_F(DevilTownTest, ANewcomersFirstRunIsThatOfHisMainLineup) {
  becomeNewcomer();
  server::Player& player = server_.player();
  const server::StoredLineup main{.companions = {2101}};
  // Only the main lineup is filled. The one for DEVIL_TOWN is never set here, so the power read
  // after the entry has to come from this companion.
  player.of<server::Lineups>().own[E_DEPLOY_TYPE::ATTENDANT] = main;
  standAfter(20);
  server_->perform(player, kEnter, Value::record({{"id", server::kTrainingHall}}));
  const std::int64_t power = lineupOf(player, E_DEPLOY_TYPE::DEVIL_TOWN).power;
  EXPECT_GT(power, 100);
  EXPECT_GT(server_->perform(player, kState, Value())["hp_max"].toInt(), power);
}

TEST_F(DevilTownTest, HpFollowTheLineupUntilTheFirstFight) {
  server::Player& player = server_.player();
  // Asks the server anew at each call, so the value doesn't depend on what the client has stored.
  const auto hp = [&] { return server_->perform(player, kState, Value())["hp_max"].toInt(); };
  server_->perform(player, kEnter, Value::record({{"id", 1}}));
  const std::int64_t before = hp();
  setPower(2e7);
  EXPECT_GT(hp(), before);
  const int stage = server_->perform(player, kState, Value())["dup_id"].toInt<int>();
  // The first challenge fixes hp_max. Before it, going from 1e7 to 2e7 raised the value; after it,
  // going on to 3e7 must not.
  server_->perform(player, kChallenge, Value::record({{"id", stage}}));
  const std::int64_t afterwards = hp();
  setPower(3e7);
  EXPECT_EQ(hp(), afterwards);
}

/// That of its king, who comes last. No soldiers fight there.
TEST_F(DevilTownTest, TheRecommendedPowerClearsMostHalls) {
  constexpr int kLeaveBattle = 17003;
  constexpr int kLastStage = 800;
  standAfter(kLastStage);
  // Forgets the fixture's halls, so that cleared holds just those won in the loop below.
  know({});
  server::Player& player = server_.player();
  // The share of the power that counts in the main lineup but not in a hall. It is added to each
  // recommendation: if 5000 were recommended and the soldiers made up 800, setPower would get 5800
  // and 5000 would be left for the hall.
  const auto soldiers = lineupOf(player).power - lineupOf(player, E_DEPLOY_TYPE::DEVIL_TOWN).power;
  for (const EliteDupConfigRow& hall : EliteDupConfig.getRows()) {
    setPower(static_cast<double>(DungeonConfig.commend_power(hall.dup_id_list.back()) + soldiers));
    server_->perform(player, kEnter, Value::record({{"id", hall.id}}));
    // A run is over in two ways: no HP are left, or dup_id is 0 because no stage remains. Each
    // challenge is followed by leaving its battle, before the next state is asked for.
    while (server_->perform(player, kState, Value())["hp_left"].toInt() > 0) {
      const Value stage = server_->perform(player, kState, Value())["dup_id"];
      if (stage == 0) break;
      server_->perform(player, kChallenge, Value::record({{"id", stage}}));
      server_->perform(player, kLeaveBattle, Value());
    }
    // Ends the run whether it was won or lost, so that the next hall can be entered.
    server_->perform(player, kEnd, Value());
  }
  EXPECT_GE(player.of<server::DevilTownHalls>().cleared.size(), 8);
}

TEST_F(DevilTownTest, GivingUpAsksFirstAndPays) {
  open();
  enter();
  untilOpen(kRun);
  fight();
  // Read after the fight, so that silver won in the stage itself isn't taken for the payment.
  const std::int64_t silver = Game->getNum(ASSETS, E_CURRENCY_ATTR::SILVER);
  // A refused end must change nothing: the run stays open and no settlement appears. The same taps
  // then succeed once the error is cleared.
  server_->behaviours[kEnd].error = 1;
  clickOn(kRun, "panel/btnGiveUp");
  confirm();
  EXPECT_TRUE(isOpen(kRun)) << "refused";
  EXPECT_FALSE(isOpen(kSettlement));
  server_->behaviours.clear();
  clickOn(kRun, "panel/btnGiveUp");
  confirm();
  EXPECT_TRUE(isOpen(kSettlement));
  EXPECT_GT(Game->getNum(ASSETS, E_CURRENCY_ATTR::SILVER), silver);
  EXPECT_FALSE(isOpen(kRun));
}

TEST_F(DevilTownTest, FightsInAClearedHallCanBeSpared) {
  know({.entered = {1}, .cleared = {1}});
  open();
  enter();
  untilOpen(kRun);
  // With the box ticked, the lineup leads straight to the result. That is why fight() isn't used
  // here: there is no battle to play out, and the result has to be closed by hand.
  clickOn(kRun, "panel/panel_check/check");
  clickOn(kRun, "panel/btnStart");
  untilOpen(kLineup);
  startBattle();
  play(8);
  EXPECT_TRUE(isOpen(kResult));
  clickOn(kResult, "Panel_ui/btn_close");
  play(1);
  EXPECT_EQ(textOf(kRun, "panTitle/panPgs/txt"), "2/10");
}

TEST_F(DevilTownTest, NewcomersTrainFirst) {
  know({});
  open();
  EXPECT_EQ(textOf(kHalls, "panGate/txtTitle"), EliteDupConfig.name(DevilTownCom::kTrainingHall));
  EXPECT_FALSE(isShown(kHalls, "btnPre"));
  EXPECT_FALSE(isShown(kHalls, "btnNext"));
  enter();
  untilOpen(kRun);
  EXPECT_EQ(db_.getDupData().left_time, 6) << "the first time is free";
  // Nothing has been fought yet, and no question comes up, unlike in GivingUpAsksFirstAndPays,
  // where a stage was won before.
  clickOn(kRun, "panel/btnGiveUp");
  EXPECT_FALSE(isOpen(kQuestion));
}

TEST_F(DevilTownTest, HallsFollowTheMainDungeon) {
  open();
  clickOn(kHalls, "btnNext");
  EXPECT_FALSE(isShown(kHalls, "panGate/panLimit"));
  // This hall is shown although it can't be entered yet, and it names the stage that opens it.
  clickOn(kHalls, "btnNext");
  EXPECT_EQ(textOf(kHalls, "panGate/panLimit/txtLimit"), "通过9-30之后可以挑战");
  clickOn(kHalls, "btnNext");
  EXPECT_FALSE(isShown(kHalls, "btnNext"));
  // The tap must be stopped in the client, so not even a refused request may reach the server.
  enter();
  EXPECT_EQ(server_.requests(kEnter).size(), 0);

  const struct {
    int progress;
    std::vector<int> halls;
  } cases[] = {
      {150, {1, 2, 3, 100}},
      {760, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 100}},
  };
  for (const auto& [progress, halls] : cases) {
    standAfter(progress);
    // The halls are worked out from the progress the client knows, so it has to fetch that again
    // in each case.
    Game->dungeonCom->reqGetDungeonData();
    play();
    EXPECT_EQ(DevilTownCom::getOpenedDupLst(), halls) << progress;
  }
}

TEST_F(DevilTownTest, SweepsTellOfEachStageAndBringCards) {
  know({.entered = {1}, .cleared = {1}});
  // One ticket short: the hall has ten stages and a sweep takes one for each.
  setAmount(TOOL, kSweepTicket, 9);
  open();
  clickOn(kHalls, "panFoot/panBtn/btnWipe");
  untilOpen(kSweep);
  clickOn(kSweep, "panMain/panFoot/panBtn/btn1");
  EXPECT_TRUE(isOpen("GainWayUI")) << "a ticket for each stage";
  Game->uiManager->closeView("GainWayUI");
  setAmount(TOOL, kSweepTicket, 20);
  play();
  const auto sweep = [this] { clickOn(kSweep, "panMain/panFoot/panBtn/btn1"); };
  server_->behaviours[kSweepHall].error = 1;
  sweep();
  play(1);
  // First a refusal, then an answer lost with the connection. Neither may bring cards or use up
  // tickets, which the count at the end confirms.
  server_->behaviours[kSweepHall] = {.silent = true};
  sweep();
  server_.session().close();
  play(20);
  server_->behaviours.clear();
  EXPECT_TRUE(db_.getExtraAwards().empty());
  // Tapped twice in a row, yet a single sweep may come of it: 20 - 10 = 10 tickets remain, and one
  // attempt is gone.
  sweep();
  sweep();
  until([this] { return !db_.getExtraAwards().empty(); }, "the sweep");
  play(1);
  EXPECT_FALSE(isOpen(kCards)) << "they come after the last row";
  clickOn(kSweep, "panMain/btnClose");
  EXPECT_TRUE(isOpen(kCards)) << "or when the player doesn't wait for it";
  play(0.5);
  EXPECT_TRUE(isOpen("TipsView")) << "toasts tell what the other rows would have told";
  EXPECT_EQ(db_.getDupData().left_time, 5);
  EXPECT_EQ(Game->getNum(TOOL, kSweepTicket), 10);

  // The free card is turned, but its answer gets lost with the connection.
  server_->behaviours[kTurn].silent = true;
  EXPECT_TRUE(isShown(kCards, "panMain/p1/panFree"));
  clickOn(kCards, "panMain/p2/back");
  server::Player& player = server_.player();
  server_.session().close();
  // Turns the tapped card on the server while the client is cut off. After connecting again the
  // client must show it as turned and offer no second free one.
  server_->perform(player, kTurn, Value::record({{"place", 2}}));
  server_->behaviours.clear();
  play(20);
  EXPECT_TRUE(isShown(kCards, "panMain/p2/item"));
  EXPECT_FALSE(isShown(kCards, "panMain/p1/panFree")) << "no other one is free";
  setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 100);
  server_.session().close();
  // Place 0 stands for the cards that are left, so p1 is turned without being named. The 100 gold
  // cover the prices seen in the first test, 20 and 70.
  server_->perform(player, kTurn, Value::record({{"place", 0}}));
  play(20);
  EXPECT_TRUE(isShown(kCards, "panMain/p1/item")) << "nor is any left";
}

TEST_F(DevilTownTest, OnlyOneCardIsFreeHoweverLateItsAnswerComes) {
  know({.entered = {1}, .cleared = {1}});
  setAmount(TOOL, kSweepTicket, 10);
  com_.c2sWipeOut(1);
  play(1);
  com_.openExtraAwardView();
  untilOpen(kCards);
  // Holds the traffic back, so the answer to the next tap stays out until goOn().
  ScriptedNetwork::get().stall();
  clickOn(kCards, "panMain/p2/back");
  const auto goBack = [this] {
    play(1);
    Game->uiManager->popShowUILayer2();
    play();
  };
  goBack();  // from the loading wait
  // The free card is still unanswered. A second request would reach the server after it and cost
  // gold, so the client must not send one.
  clickOn(kCards, "panMain/p1/back");
  EXPECT_EQ(server_.requests(kTurn).size(), 1) << "he would pay for it";
  goBack();
  EXPECT_FALSE(isOpen(kCards));
  com_.openExtraAwardView();  // as the home view does
  untilOpen(kCards);
  ScriptedNetwork::get().goOn();
  play(0.5);
  EXPECT_FALSE(isOpen("TipsView")) << "he sees it there";
  play(1.5);
  EXPECT_TRUE(isShown(kCards, "panMain/p2/item"));
  EXPECT_TRUE(isShown(kCards, "panMain/p1/cost"));
}

/// The server's news may come in any order.
TEST_F(DevilTownTest, LateAnswersDoNotTurnTheRunBack) {
  open();
  enter();
  untilOpen(kRun);
  const auto& stages = EliteDupConfig.dup_id_list(1);
  DevilTownDB& db = com_.getDB();
  // Puts the run at the fourth stage. An older stage (index 2) that arrives afterwards is ignored,
  // a later one (index 4) is taken over. The 150 attempts are there for the red number, which
  // stops at 99.
  db.setDupData(Value::record({{"eli_dup_id", 1}, {"dup_id", stages[3]}, {"left_time", 150}}));
  db.setDupId(static_cast<int>(stages[2]));
  EXPECT_EQ(com_.getDupId(), stages[3]);
  db.setDupId(static_cast<int>(stages[4]));
  EXPECT_EQ(com_.getDupId(), stages[4]);
  EXPECT_EQ(com_.getRedNum(), 99);

  server_.player().push(kEnd, Value::record({{"state", 0}}));
  const Value card = Value::record({{"type", 7}, {"tid", 10036}, {"num", 1}});
  // The same push as kCardsPush, but with its cards under draw_awards instead of awards. They have
  // to be found there too.
  server_.player().push(22103, Value::record({{"draw_awards", Value::list({card})}}));
  play();
  EXPECT_FALSE(db.getStateEnd());
  EXPECT_EQ(db.getExtraAwards().size(), 1);

  // After a reset the hall falls back to 1 and the stage to 0, and the cards are gone.
  Game->resetData();
  EXPECT_TRUE(db.getExtraAwards().empty());
  EXPECT_EQ(com_.getEliDupId(), 1);
  EXPECT_EQ(com_.getDupId(), 0);
}

}  // namespace
