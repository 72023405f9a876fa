/*
 * Plays the fishing game through its windows and compares what they show with the client's
 * FishingDB and the server's player. A round goes enter, choose, cast, then pull until none
 * remain; the helpers rely on that order, because each taps what the step before has brought up.
 * The state moves from IDLE over BAIT and HOOKED to LANDED or BROKEN, and back to IDLE after the
 * settlement. To disturb a round, tests put a delay, an error or silence for a command into the
 * server's behaviours, where it stays until cleared or replaced.
 */
#include <cmath>
#include <string>

#include "config/FishBaitConfig.h"
#include "engine/core/Random.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "rules/Fishing.h"
#include "server/Letters.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/common/GuideTarget.h"
#include "ui/theme/ThemeCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;
using namespace E_FISHING_STATE;
using namespace E_ROLE_ATTR_TYPE;

// One button serves the whole round: cast and pull both tap it, and the state decides what the tap
// means.
constexpr const char* kButton = "panOp/panStart/btnOp";
constexpr int kBait = 21010;  // only fish take it

class FishingTest : public TapTest {
 protected:
  static constexpr const char* kGame = "FishingView";
  static constexpr const char* kChoice = "SelectTools";
  static constexpr const char* kSettle = "FishingAward";

  FishingTest() {
    skipTales();
    standAfter(60);
    play(2);
  }

  /// By its button on the HUD.
  void enter(int baits) {
    constexpr int kFishing = 19;
    // The bait is there before the view opens. Zero is allowed, for a player who has to buy his
    // first.
    setAmount(TOOL, kBait, baits);
    play(0.5);
    // The cell is recognised by the guide key it carries, so its place in the list may change.
    for (const engine::NodePtr& cell : find<Widget>("HudView", "panFunc/lv").getChildren()) {
      if (cell->getExData(guideKey) == kFishing) tap(static_cast<Widget&>(*cell));
    }
    untilOpen(kGame);
    play(0.5);
  }
  /// So many more than any neighbour, and none gets away.
  void catchFish(server::Player& player, int count) {
    // Goes straight to the server with the best score for the cast and for all pulls, without any
    // window.
    const Value cast = Value::record({{"bait", 1}, {"score", fishing::kBest}});
    const Value pull = Value::record({{"bait", 1}, {"value", fishing::kBest}});
    // A cast uses up one bait, so as many are granted as fish are to be caught.
    player.grant({{TOOL, static_cast<int>(FishBaitConfig.item_id(1)), static_cast<double>(count)}});
    for (; count > 0; --count) {
      // Pulls are repeated until the server answers with a code other than 0, so the number a fish
      // needs doesn't have to be known here. The award then closes the round before the next cast.
      server_->perform(player, Cmd::fishing_cast, cast);
      while (server_->perform(player, Cmd::fishing_pull, pull)["code"] == 0) continue;
      server_->perform(player, Cmd::fishing_award, {});
    }
  }
  // Baits count from 1 and the cells from 0, so kind(2) is the cell at index 1. The choice window
  // has to be open.
  static Widget& kind(int bait) {
    const auto& list = find<engine::ScrollView>(kChoice, "panMain/lv");
    return *CellWindow::of(list)->getItems()[static_cast<std::size_t>(bait) - 1];
  }
  // Takes bait 2, which closes the window and leads from IDLE to BAIT. At least one such bait must
  // be left.
  void choose() {
    clickOn(kGame, "panOp/panStop/btnSelect");
    untilOpen(kChoice);
    tap(engine::get<Widget>(kind(2), "panSel/btnSel"));
    play(0.5);
    ASSERT_FALSE(isOpen(kChoice));
  }
  void tapButton() { tap(kGame, kButton); }
  /// How far the pointer is from its mark, as a share of the dial.
  static float missed() {
    // Pointer and target are measured inside the same dial: 30 apart on a dial 300 wide gives 0.1,
    // on whichever side the pointer is.
    auto& dial = find<Widget>(kGame, "panOp/panStart/panDial/dial");
    const auto placeOf = [&](const char* what) { return engine::get<Widget>(dial, what).getPositionX(); };
    return std::abs(placeOf("pointer") - placeOf("target")) / dial.getContentWidth();
  }
  void cast() {
    // Taps once the pointer is within a thirtieth of the dial from its mark, which is near enough
    // for the full score of 100. The loop has no limit of its own, so the dial must be moving when
    // this is called.
    constexpr float kUnit = 1.0F / 30;
    while (missed() > kUnit) play(0.05);
    tapButton();
    play(0.1);
  }
  static float circle() { return find<Widget>(kGame, "panAnim/panCircles/panCircle").getScaleX(); }
  void awaitCircle(float size) {
    // First waits for a circle that has just begun. Without this the grown circle of the pull
    // before would pass the size check at once, and the tap would come too early.
    until([=] { return circle() < 0.1F && find<Widget>(kGame, "panAnim/panCircles").isVisible(); },
          "a circle");
    while (circle() < size) play(0.05);
  }
  // The size at the tap makes the score: 0.9 is worth at least 90 points.
  void pull(float size = 0.9F) {
    awaitCircle(size);
    tapButton();
    play(0.1);
  }
  /// A round that ends while the server refuses its award.
  void playWithoutAward() {
    enter(1);
    choose();
    // The refusal stays in force after this returns; callers clear it when the award may go
    // through.
    server_->behaviours[Cmd::fishing_award] = {.error = 1};
    // Nobody pulls after the cast, so the line breaks by itself.
    cast();
    until([this] { return db().getState() == BROKEN; }, "the end of the line");
    play(3);
  }
  const FishingDB& db() const { return Game->themeCom->getFishingDB(); }
  // Takes the name of a row: "txt3" reads panel/pan/txt3/txt. The settlement must be open.
  static std::string result(const char* text) {
    return find<Text>(kSettle, ("panel/pan/" + std::string(text) + "/txt").c_str()).getString();
  }
  // Read from the server's player, so it proves that the points were really given and not just
  // shown.
  std::int64_t score() { return server_.player().has(OTHER, E_OTHER_ATTR::FISHING_SCORE); }
};

TEST_F(FishingTest, WhoPullsInTimeLandsAHeavyFish) {
  enter(2);
  choose();
  cast();
  EXPECT_EQ(db().getState(), HOOKED);
  EXPECT_EQ(db().getRound().score, 100);
  EXPECT_EQ(ThemeCom::getFishBaitNum(2), 1);
  // Kept before the first pull, as the remaining number falls by one with each: for three pulls it
  // reads 3, 2, 1.
  const int pulls = db().getTotalTimes();
  for (int i = 0; i < pulls; ++i) {
    EXPECT_EQ(db().getRemainTimes(), pulls - i);
    pull();
  }
  EXPECT_EQ(db().getState(), LANDED);
  const std::int64_t earned = db().getRound().score;
  // 100 for the cast and 90 or more for each pull, so three pulls would give at least 370.
  EXPECT_GE(earned, 100 + pulls * 90);
  untilOpen(kSettle);
  EXPECT_EQ(result("txt3"), std::to_string(earned));
  EXPECT_EQ(score(), earned);
  EXPECT_EQ(db().getLog().front().id, 3);
  // Leaving the settlement ends the round. The second of the two baits is still there for the next
  // choice.
  clickOn(kSettle, "panel/btn");
  EXPECT_EQ(db().getState(), IDLE);
  choose();  // and once more
  EXPECT_EQ(db().getState(), BAIT);
}

TEST_F(FishingTest, PointsLeadToTheShopThatTakesThem) {
  enter(1);
  // Changed while the view is already open, so the number on the panel has to follow.
  setAmount(OTHER, E_OTHER_ATTR::FISHING_SCORE, 300);
  play(0.5);
  EXPECT_EQ(find<Text>(kGame, "panPoints/labNum").getString(), "300");
  clickOn(kGame, "panPoints");
  untilOpen("ComShopUI");
  EXPECT_EQ(find<Text>("ComShopUI", "panMain/panRes/itemRes1/labNum").getString(), "300");
}

TEST_F(FishingTest, ALateAnswerDoesNotBreakTheLine) {
  enter(1);
  choose();
  // 1.5 seconds outlast the short waits in cast and pull, so the second taps below come while the
  // first request is unanswered.
  for (const int command : {Cmd::fishing_cast, Cmd::fishing_pull, Cmd::fishing_award}) {
    server_->behaviours[command] = {.delay = 1.5};
  }
  cast();
  tapButton();                          // the first one is on its way
  EXPECT_FALSE(isOpen("LoadingWait"));  // it would hide the throw
  until([this] { return db().getState() == HOOKED; }, "a fish");
  for (int left = db().getRemainTimes(); left > 0; --left) {
    pull(0.95F);
    tapButton();
    // Longer than the delay: the answer has arrived, and two taps have counted as one pull.
    play(2);
    ASSERT_EQ(db().getRemainTimes(), left - 1);
  }
  untilOpen(kSettle);
  EXPECT_EQ(server_.requests(Cmd::fishing_cast).size(), 1U);
  // This text would stand there if the line had broken while the answer was under way.
  EXPECT_NE(result("txt2"), "断线");
}

TEST_F(FishingTest, WhoWaitsTooLongLosesTheFish) {
  enter(1);
  choose();
  cast();
  until([this] { return db().getState() == BROKEN; }, "the end of the line");
  untilOpen(kSettle);
  EXPECT_EQ(result("txt1"), "鱼儿挣脱");
  EXPECT_EQ(result("txt2"), "断线");
  // The log's first entry is the round just lost; a landed fish leaves 3 here instead.
  EXPECT_EQ(db().getLog().front().id, 5);
}

TEST_F(FishingTest, SometimesNothingBites) {
  enter(1);
  choose();
  while (missed() < 0.3F) play(0.05);
  // Tries seeds 1, 2, 3 and so on until the first number drawn is at least 0.99. Together with a
  // pointer at least 0.3 of the dial off its mark, that makes an empty catch certain.
  std::uint64_t unlucky = 1;
  while (engine::Random(unlucky).real(0, 1) < 0.99) ++unlucky;
  // Seeded directly before the tap, because any draw in between would use up the unlucky number.
  engine::randomSource().seed(unlucky);
  tapButton();
  untilOpen(kSettle);
  EXPECT_EQ(result("txt1"), "空竿");
  EXPECT_EQ(result("txt3"), "0");
  EXPECT_TRUE(find<Widget>(kSettle, "panel/panTips").isVisible());
  EXPECT_EQ(score(), 0);
  clickOn(kSettle, "panel/btnClose");
  EXPECT_EQ(db().getState(), IDLE);
}

TEST_F(FishingTest, ACastThatGoesWrongCanBeDoneAgain) {
  enter(2);
  choose();
  ask(
      Cmd::fishing_cast, [this] { cast(); }, [this] { return db().getState() == HOOKED; });
  // Two baits less one: however often the cast had to be tried, one was paid for.
  EXPECT_EQ(ThemeCom::getFishBaitNum(2), 1);
}

TEST_F(FishingTest, AfterALostPullTheRoundGoesOnWhereTheServerHasIt) {
  enter(1);
  choose();
  cast();
  const int pulls = db().getRemainTimes();
  server_->behaviours[Cmd::fishing_pull] = {.silent = true};
  pull();
  server_->behaviours.clear();
  // The lower bound skips a circle of size zero, so this waits for one that is really growing.
  until([] { return circle() > 0 && circle() < 0.1F; }, "another circle");
  // The unanswered pull has not been counted, and the same number is still to be done.
  EXPECT_EQ(db().getRemainTimes(), pulls);
  pull();
  EXPECT_EQ(db().getRemainTimes(), pulls - 1);
}

TEST_F(FishingTest, ALateAwardLeavesTheNextRoundAlone) {
  enter(2);
  choose();
  cast();
  for (int left = db().getRemainTimes(); left > 0; --left) pull();
  // Set after the last pull, so that only the end of the round is slow and not the catch.
  for (const int command : {Cmd::fishing_award, Cmd::fishing}) server_->behaviours[command] = {.delay = 7};
  untilOpen(kSettle);
  play(3);  // until nothing covers the game any more
  clickOn(kSettle, "panel/btn");
  choose();
  // Longer than the delay of 7, so the old answers have come in by now. They must neither open the
  // settlement again nor move the new round out of BAIT.
  play(8);
  EXPECT_FALSE(isOpen(kSettle));
  EXPECT_EQ(db().getState(), BAIT);
}

/// The window would say that nothing has bitten.
TEST_F(FishingTest, ToastsTellACatchWhoseBiteWasLost) {
  enter(1);
  choose();
  server_->behaviours[Cmd::fishing_cast] = {.silent = true};
  cast();
  // The bite happens on the server apart from the client's own request, which gets no answer.
  server_->perform(server_.player(), Cmd::fishing_cast,
                   Value::record({{"bait", 2}, {"score", fishing::kBest}}));
  until([this] { return db().getState() == HOOKED; }, "a fish");
  for (int left = db().getRemainTimes(); left > 0; --left) pull();
  until([this] { return db().getState() == IDLE; }, "the end");
  play(2);
  EXPECT_FALSE(isOpen(kSettle));
  EXPECT_TRUE(find<Widget>(kGame, "panOp/panStop/btnSelect").isVisible());
  // The points are credited although no settlement was shown.
  EXPECT_GT(score(), 100);
}

TEST_F(FishingTest, TheAwardOfARoundIsNeverLost) {
  playWithoutAward();
  EXPECT_FALSE(isOpen(kSettle));
  server_->behaviours.clear();
  // With the refusal gone, the same button asks for the award again.
  tapButton();
  untilOpen(kSettle);
  EXPECT_GT(score(), 0);
}

TEST_F(FishingTest, ARoundThatHasEndedElsewhereIsOver) {
  playWithoutAward();
  server_->behaviours.clear();
  // The award is fetched without the view, so the round is over on the server before the button is
  // tapped.
  game_.net.send(Value::List{0}, Cmd::fishing_award);
  play(0.5);
  tapButton();
  play(0.5);
  EXPECT_EQ(db().getState(), IDLE);
}

TEST_F(FishingTest, NobodyCastsOnceTheGameHasClosed) {
  enter(1);
  choose();
  EXPECT_TRUE(find<Widget>(kGame, "panOp/panStart").isVisible());
  constexpr int kMonth = 30;
  // The clock is in seconds: 30 * 86400 puts it 2,592,000 ahead, past the end of the event.
  server_->clockAhead += kMonth * 86400;
  play(6);
  EXPECT_FALSE(find<Widget>(kGame, "panOp/panStart").isVisible());
  EXPECT_TRUE(find<Widget>(kGame, "panOp/panStop/notOpen").isVisible());
}

TEST_F(FishingTest, AFishLeftAloneIsLost) {
  enter(1);
  choose();
  cast();
  leave(kGame, "btnClose");
  play(10);
  // The line broke while the view was closed, so opening it again leads straight to the
  // settlement.
  Game->themeCom->openFishingView();
  untilOpen(kSettle);
  EXPECT_EQ(result("txt1"), "鱼儿挣脱");
  EXPECT_EQ(db().getState(), IDLE);
}

/// Nobody knows any more what had bitten.
TEST_F(FishingTest, ARoundOfAnEarlierRunEndsAtOnce) {
  enter(1);
  choose();
  cast();
  leave(kGame, "btnClose");
  // Wipes the client's knowledge of the round while the server still has it open.
  Game->themeCom->clear();
  Game->themeCom->openFishingView();
  untilOpen(kSettle);
  EXPECT_EQ(result("txt1"), "鱼儿挣脱");
  EXPECT_EQ(db().getState(), IDLE);
  EXPECT_GT(score(), 0);
}

TEST_F(FishingTest, ABoughtBaitIsTheNextOne) {
  enter(0);
  setAmount(ASSETS, E_CURRENCY_ATTR::SILVER, 500000);
  clickOn(kGame, "panOp/panStop/btnSelect");
  untilOpen(kChoice);
  // Does nothing once the choice has closed, so it can be run again after the purchase went
  // through.
  const auto buy = [this] {
    if (!isOpen(kChoice)) return;
    tap(engine::get<Widget>(kind(2), "panBuy/btnBuy"));
    play(0.5);
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  };
  // The purchase also selects the bait: its id is set without a tap on the select button.
  ask(Cmd::activity_buy, buy, [this] { return db().getBaitId() == 2; });
  EXPECT_FALSE(isOpen(kChoice));
  // 500000 less the price of 400000, paid once.
  EXPECT_EQ(server_.player().has(ASSETS, E_CURRENCY_ATTR::SILVER), 100000);
}

TEST_F(FishingTest, EachPlaceOfADayHasItsOwnAward) {
  const char* const kAnglers[] = {"lin", "mei", "bao"};
  int fish = 60;
  // The number falls before each call, so the three catch 50, 40 and 30 fish and no two share a
  // place.
  for (const char* const angler : kAnglers) catchFish(server_->getPlayer(angler), fish -= 10);
  // A day later the board is closed and its awards go out as letters.
  server_->clockAhead += 86400;
  play(6);
  const auto giftOf = [&](const char* angler) {
    for (const server::Letter& letter : server_->getPlayer(angler).of<server::Letters>().all) {
      if (letter.title == "钓鱼个人榜") return letter.gifts.front().amount;
    }
    // No letter gives 0, which fails the comparisons below.
    return 0.0;
  };
  EXPECT_EQ(giftOf(kAnglers[0]), 1000000);
  EXPECT_EQ(giftOf(kAnglers[1]), 700000);
  EXPECT_EQ(giftOf(kAnglers[2]), 500000);
}

}  // namespace
