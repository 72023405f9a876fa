/*
 * Plays the activity and welfare screens by tapping named widgets, and checks the outcome in the
 * client's store and on the server that answers. A typical test opens a page, hands ask a tap with
 * the command it should send and a condition that shows it was served, then compares what the
 * player has left. Days and hours pass by raising the server's clockAhead, after which some
 * seconds of play let the client hear of it before anything is checked. Some tests hold the answer
 * back to see what further taps do, and others perform a command on the server without any screen.
 */
#include <asio/io_context.hpp>
#include <string>

#include "Settings.h"
#include "config/ActivityContentConfig.h"
#include "config/LotteryDrawConfig.h"
#include "engine/core/Json.h"
#include "engine/scene/Scheduler.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "lib/TimeEx.h"
#include "rules/Meals.h"
#include "server/Letters.h"
#include "server/MakerService.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/DailySignCom.h"
#include "util/component/RecordList.h"

namespace {

using engine::get;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kActivities = "ActivityView";
constexpr const char* kWelfare = "WelfareView";

/// Somebody with gold who looks at what is on.
class ActivityScreensTest : public TapTest {
 protected:
  // Fixed amounts let the tests state the gold left as 1000 less the price. The play gives the
  // client time to take them over before a test opens a screen.
  ActivityScreensTest() {
    setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    setAmount(ASSETS, E_CURRENCY_ATTR::DIAMOND, 0);
    play(0.5);
  }
  std::int64_t gold() { return server_.player().has(ASSETS, E_CURRENCY_ATTR::GOLD); }
  // Looked up afresh on each call, which the conditions given to ask need in order to see a state
  // change. An unknown id throws, so the failure names the id.
  static const ActContent& item(int content) {
    const ActContent* const held = Game->actCom->getDB().getActContent(content);
    if (!held) throw engine::Error("no item " + std::to_string(content));
    return *held;
  }

  void open(int activity) {
    Game->actCom->openActById(activity);
    play(1);
  }
  /// The row of an item on the page that shows.
  static Widget& rowOf(const char* page, int content) {
    // A row's tag is its content id. Only the rows the window holds now are searched, so the right
    // tab must be chosen first.
    const auto window = CellWindow::of(OnScreen::find<engine::ScrollView>(page, "lv"));
    for (Widget* const row : window->getItems()) {
      if (row->getTag() == content) return *row;
    }
    throw engine::Error("no row " + std::to_string(content));
  }
  // Does nothing without a dialog, so the same steps serve for actions with a question and for
  // those without.
  void agree() {
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  }
  /// So that it is this second of the game day.
  void goTo(int second) {
    const int now = TimeUtil->getTodaySecond();
    // The clock only goes forward, so a second that has passed, or the present one, is reached on
    // the next day. At second 50000, goTo(60) adds 60 - 50000 + 86400 = 36460.
    server_->clockAhead += second > now ? second - now : second - now + 86400;
    play(10);  // until the next heartbeat
  }
};

TEST_F(ActivityScreensTest, AGiftIsPaidOnceForWhatTheQuestionNames) {
  constexpr int kBasket = 21402;  // for 30 gold, twice a day
  open(E_ACT_ID::MORNING_MARKET);
  ASSERT_TRUE(isOpen(kActivities));
  // The pause lets the question appear; without it agree would find no dialog and quietly do
  // nothing.
  const auto buy = [this] {
    tap(get<Widget>(rowOf("GoalPage", kBasket), "btnGo"));
    play(0.3);
    agree();
  };
  ask(21052, buy, [] { return item(kBasket).progress > 0; });
  EXPECT_EQ(gold(), 1000 - 30);
  // This uses up the day's two purchases, so 940 gold is left and the row shows as sold out.
  buy();
  play(0.5);
  EXPECT_EQ(gold(), 1000 - 60);
  EXPECT_TRUE(get<Widget>(rowOf("GoalPage", kBasket), "sellOut").isVisible());
}

TEST_F(ActivityScreensTest, ARewardIsTakenOnce) {
  constexpr int kForAll = 9003201;  // ten players have the fund
  open(E_ACT_ID::FUND);
  clickOn("FundPage", "panCb/cb2");
  const auto take = [] { tap(get<Widget>(rowOf("FundPage", kForAll), "btnGet")); };
  ask(21052, take, [] { return item(kForAll).state == ActState::Finish; });
}

TEST_F(ActivityScreensTest, TheBasinGivesBackMoreThanItTakes) {
  constexpr int kActivity = 10006;
  open(kActivity);
  ASSERT_TRUE(isOpen("CornucopiaPage"));
  const std::int64_t casts = Game->actCom->getDB().getRemainTimes();
  const auto cast = [] { tap("CornucopiaPage", "panBasin/btn"); };
  ask(21081, cast, [casts] { return Game->actCom->getDB().getRemainTimes() < casts; });
  // The gold is counted once the reward shows. The cast has to end with a net gain of 1 to 88,
  // whatever it took at first.
  untilOpen("RewardTextView");
  EXPECT_EQ(Game->actCom->getDB().getRemainTimes(), casts - 1);
  EXPECT_GT(gold(), 1000);
  EXPECT_LE(gold(), 1000 + 88);
}

TEST_F(ActivityScreensTest, AMealIsEatenOnceAndTellsItsGainAfterwards) {
  constexpr int kLunch = 1;
  goTo(mealsOfDay().front().start * 60 + 30);
  EXPECT_EQ(Game->actCom->getDB().getUnGotNum(E_ACT_ID::MEALS), 1);
  open(E_ACT_ID::MEALS);
  ASSERT_TRUE(isOpen(kWelfare));
  ask(
      21091, [] { tap("MealPage", "pan1/btn"); }, [] { return Game->actCom->getDB().hasGot(kLunch); });
  // The gain is held back while views are open and told once they have closed, so it waits here
  // and no longer does after closeAllView.
  EXPECT_TRUE(Game->actCom->mealGains().isWaiting());
  Game->uiManager->closeAllView();
  play(0.2);
  EXPECT_FALSE(Game->actCom->mealGains().isWaiting());
  EXPECT_EQ(Game->actCom->getDB().getUnGotNum(E_ACT_ID::MEALS), 0);

  server_->clockAhead += 86400;
  play(10);
  EXPECT_FALSE(Game->actCom->getDB().hasGot(kLunch));
}

TEST_F(ActivityScreensTest, AMissedMealCostsGold) {
  const Meal& lunch = mealsOfDay().front();
  // A full minute past end, so the meal is over whether or not its last minute still counts.
  goTo((lunch.end + 1) * 60 + 30);
  open(E_ACT_ID::MEALS);
  const auto eat = [this] {
    tap("MealPage", "pan1/btn2");
    play(0.3);
    agree();
  };
  ask(21091, eat, [] { return Game->actCom->getDB().hasGot(1); });
  EXPECT_EQ(gold(), 1000 - static_cast<std::int64_t>(lunch.price));
}

TEST_F(ActivityScreensTest, AMissedMealIsntPaidForOnceItsDayIsOver) {
  goTo((mealsOfDay().back().end + 1) * 60 + 30);
  open(E_ACT_ID::MEALS);
  tap("MealPage", "pan1/btn2");
  play(0.3);
  ASSERT_TRUE(isOpen("ModalDialog"));
  // Second 60 is earlier than now, so this passes midnight while the question is still open.
  // Consent then concerns yesterday's meal and must send no request.
  goTo(60);
  agree();
  play(1);
  EXPECT_FALSE(isOpen("ModalDialog"));
  EXPECT_EQ(server_.requests(21091).size(), 0);
}

TEST_F(ActivityScreensTest, EachDayIsSignedOnce) {
  open(E_ACT_ID::DAILY_SIGN);
  EXPECT_TRUE(Game->dailySignCom->checkDailySignRed());
  const auto sign = [] {
    const auto& list = OnScreen::find<engine::ScrollView>("MonthlySignPage", "lv");
    tap(get<Widget>(*CellWindow::of(list)->getItems().front(), "panTouch"));
  };
  ask(21106, sign, [] { return Game->dailySignCom->getCurState() == E_DAILY_SIGN_STATE::GET_AGAIN; });
  EXPECT_FALSE(Game->dailySignCom->checkDailySignRed());
  server_->clockAhead += 86400;
  play(10);
  EXPECT_TRUE(Game->dailySignCom->checkDailySignRed());
  EXPECT_EQ(Game->dailySignCom->getCurSignDay(), 2);
  // No month is longer than 31 days, so the jump surely lands in another one, where the count
  // starts again at 1.
  server_->clockAhead += 31 * 86400;
  play(10);
  EXPECT_EQ(Game->dailySignCom->getCurSignDay(), 1) << "another month";
}

TEST_F(ActivityScreensTest, EveryLoginDayHasItsReward) {
  Game->actCom->openSignInView();
  play(0.5);
  EXPECT_EQ(Game->actCom->get7CanSubmitNum(), 1);
  ask(
      21052, [] { tap("SignInView", "panMain/btnConfirm"); },
      [] { return Game->actCom->get7CanSubmitNum() == 0; });
  // One reward waits per login day: the count fell to 0 when it was taken and is back at 1 after
  // the next day's heartbeat.
  server_->clockAhead += 86400;
  play(10);
  EXPECT_EQ(Game->actCom->get7CanSubmitNum(), 1);
  EXPECT_TRUE(Game->actCom->bShowSignInView());
}

TEST_F(ActivityScreensTest, TheWheelTurnsOncePerDraw) {
  Game->actCom->openLotteryView();
  play(1);
  const auto drawn = [] { return Game->actCom->getDB().getTdyLdTimes(); };
  const auto draw = [this] {
    tap("LotteryAct", "panMain/panWheel/btnStart");
    play(0.3);
    agree();
  };
  // ask is satisfied as soon as the draw is counted, while the wheel still turns. The end of the
  // turn has to be awaited before the next draw.
  ask(21071, draw, [drawn] { return drawn() == 1; });
  EXPECT_TRUE(Game->actCom->isLotteryRolling());
  until([] { return !Game->actCom->isLotteryRolling(); }, "the end of the turn");
  const std::int64_t wheel = ActivityContentConfig.activity_id(*Game->actCom->getLotteryContenId());
  EXPECT_EQ(gold(), 1000 - LotteryDrawConfig.cost_gold(wheel));

  // With the box ticked, one tap goes on drawing. Ten of item 10111 pay for ten draws, and each is
  // a request of its own.
  clickOn("LotteryAct", "panMain/cb");
  setAmount(TOOL, 10111, 10);
  play(0.5);
  const std::size_t before = server_.requests(21071).size();
  draw();
  until([] { return !Game->actCom->isLotteryRolling(); }, "the end of ten draws");
  EXPECT_EQ(server_.requests(21071).size(), before + 10);
  EXPECT_EQ(server_.player().has(TOOL, 10111), 0);

  // Draws paid with the item don't count towards the day's five. One was paid with gold before, so
  // four are left, which may cost 4 × 40 = 160 at most.
  const std::int64_t left = gold();
  draw();  // as often as gold may pay today
  until([] { return !Game->actCom->isLotteryRolling(); }, "the end of the last draws");
  EXPECT_EQ(drawn(), 5);
  EXPECT_GE(gold(), left - 4 * 40);
}

TEST_F(ActivityScreensTest, TheWheelTurnsByALateAnswerWithItsButtonLocked) {
  const auto isFree = [] { return find<Widget>("LotteryAct", "panMain/panWheel/btnStart").isEnabled(); };
  Game->actCom->openLotteryView();
  play(1);
  // The answer takes 7 seconds. About 6.3 seconds after the tap the button is free again though
  // nothing has come; by about 7.8 the late answer has started the wheel, and the button must be
  // locked until the turn ends.
  server_->behaviours[21071] = {.delay = 7};
  tap("LotteryAct", "panMain/panWheel/btnStart");
  play(0.3);
  agree();
  play(6);
  EXPECT_TRUE(isFree());
  play(1.5);
  EXPECT_TRUE(Game->actCom->isLotteryRolling());
  EXPECT_FALSE(isFree());
  until([] { return !Game->actCom->isLotteryRolling(); }, "the end of the turn");
  EXPECT_TRUE(isFree());
}

TEST_F(ActivityScreensTest, WhoTapsAgainWhileTheAnswerIsLateIsNotServedTwice) {
  constexpr int kBasin = 10006;
  constexpr int kBasket = 21402;
  goTo(mealsOfDay().front().start * 60 + 30);
  // Both taps fall within about 0.6 seconds, inside the 1.5 for which the answer is held back. The
  // 3 seconds after them leave time for a wrongly sent second request to be seen. Closing the
  // views gives the next command a clear start.
  const auto tapTwice = [this](int command, const std::function<void()>& tapOnce) {
    SCOPED_TRACE(command);
    server_->behaviours[command] = {.delay = 1.5};
    for (int i = 0; i < 2; ++i) {
      tapOnce();
      play(0.3);
      agree();
    }
    play(3);
    EXPECT_EQ(server_.requests(command).size(), 1);
    Game->uiManager->closeAllView();
    play(0.3);
  };
  open(kBasin);
  tapTwice(21081, [] { tap("CornucopiaPage", "panBasin/btn"); });
  open(E_ACT_ID::MEALS);
  tapTwice(21091, [] { tap("MealPage", "pan1/btn"); });
  open(E_ACT_ID::DAILY_SIGN);
  tapTwice(21106, [] {
    const auto& list = OnScreen::find<engine::ScrollView>("MonthlySignPage", "lv");
    tap(get<Widget>(*CellWindow::of(list)->getItems().front(), "panTouch"));
  });
  open(E_ACT_ID::MORNING_MARKET);
  tapTwice(21052, [] { tap(get<Widget>(rowOf("GoalPage", kBasket), "btnGo")); });
  Game->actCom->openLotteryView();
  untilOpen("LotteryAct");
  tapTwice(21071, [] { tap("LotteryAct", "panMain/panWheel/btnStart"); });
}

TEST_F(ActivityScreensTest, TheWheelTurnsOnWithTheNextDayAndStopsWithItsLast) {
  constexpr int kLastDay = 3;
  const auto draw = [this] {
    tap("LotteryAct", "panMain/panWheel/btnStart");
    play(0.3);
    agree();
    until([] { return !Game->actCom->isLotteryRolling(); }, "the end of the turn");
  };
  Game->actCom->openLotteryView();
  untilOpen("LotteryAct");
  // Ticked once for all the days, since the screen stays open over each midnight and only what
  // lies above it is closed.
  clickOn("LotteryAct", "panMain/cb");
  draw();  // as often as gold may pay today
  EXPECT_EQ(Game->actCom->getDB().getTdyLdTimes(), 5);
  for (int day = 2; day <= kLastDay; ++day) {
    server_->clockAhead += 86400;
    play(10);
    Game->uiManager->closeTopViewUntilViewShow("LotteryAct");  // a building has risen meanwhile
    play(0.3);
    EXPECT_EQ(Game->actCom->getDB().getTdyLdTimes(), 0);
    draw();
    EXPECT_EQ(Game->actCom->getDB().getTdyLdTimes(), 5);
  }
  server_->clockAhead += 86400;
  play(10);
  EXPECT_FALSE(isOpen("LotteryAct"));
}

TEST_F(ActivityScreensTest, WhatIsBoughtForMoneyComesAtOnceAndOnlyWhileItIsOnSale) {
  constexpr int kSmallest = 90201;  // for a yuan, once a day
  constexpr int kItem = 20201;
  constexpr int kFund = 999;
  constexpr int kInvestment = 998;
  // Performed on the server without a tap; the half second lets the client hear of the purchase.
  const auto pay = [this](int product) {
    server_->perform(server_.player(), 15000, engine::Value::record({{"id", product}}));
    play(0.5);
  };
  open(202);
  Widget& row = rowOf("GoalPage", kItem);
  EXPECT_TRUE(get<Widget>(row, "btnGo").isVisible());
  pay(kSmallest);
  EXPECT_EQ(item(kItem).state, ActState::Finish);
  // The row is fetched again, as the reference taken before the payment may belong to a widget the
  // list has since replaced.
  EXPECT_FALSE(get<Widget>(rowOf("GoalPage", kItem), "btnGo").isVisible());

  pay(kInvestment);
  EXPECT_EQ(Game->actCom->getDB().getInvestmentActData().day, 1);
  open(E_ACT_ID::INVESTMENT);
  const auto take = [] {
    const auto& list = OnScreen::find<engine::ScrollView>("InvestmentActUI", "lv");
    tap(get<Widget>(*CellWindow::of(list)->getItems().front(), "btnGet"));
  };
  ask(21057, take, [] { return !Game->actCom->getDB().getInvestmentActData().isWaiting(); });

  constexpr int kFirstStages = 9003001;
  open(E_ACT_ID::FUND);
  EXPECT_FALSE(get<Widget>(rowOf("FundPage", kFirstStages), "btnGet").isEnabled());
  pay(kFund);
  // Fund and investment have both been paid for by now, so paying for either again must leave this
  // value unchanged.
  const std::int64_t paid = server_.player().has(PLAYER, E_ROLE_ATTR::VIP_EXP);
  pay(kFund);
  pay(kInvestment);
  EXPECT_EQ(server_.player().has(PLAYER, E_ROLE_ATTR::VIP_EXP), paid) << "each is sold once";
  ask(
      21052, [] { tap(get<Widget>(rowOf("FundPage", kFirstStages), "btnGet")); },
      [] { return item(kFirstStages).state == ActState::Finish; });
}

TEST_F(ActivityScreensTest, ACodeIsRedeemedOnceAndItsGiftsComeByLetter) {
  asio::io_context context;
  server::MakerService maker{context, engine::realTimeScheduler(), 0, settings().text("sign_salt")};
  // The maker has no thread of its own: its context is polled as one of the engine's peers while
  // the test plays. The lambda refers to the local context, so it must be removed by pop_back
  // before that goes out of scope.
  game_.engine.peers.push_back([&context] { return context.poll() > 0; });
  settings().set("api_bases=" + engine::writeJson(engine::Value::list({maker.address()})));
  maker.game = server_.operator->();
  open(E_ACT_ID::GIFT_CODE);
  auto& field = OnScreen::find<engine::TextField>("GiftCodePage", "panCode/txtField");
  const auto letters = [this] { return server_.player().of<server::Letters>().all.size(); };
  const std::size_t before = letters();
  // A refused code stays in the field and an accepted one is cleared. The accepted code is sent
  // off with two taps in a row and must still bring just one letter.
  field.setString("QINGYB");
  clickOn("GiftCodePage", "panCode/btnExchange");
  EXPECT_EQ(field.getString(), "QINGYB");
  field.setString("QINGYA");
  tap("GiftCodePage", "panCode/btnExchange");
  clickOn("GiftCodePage", "panCode/btnExchange");
  EXPECT_EQ(field.getString(), "");
  EXPECT_EQ(letters(), before + 1);
  game_.engine.peers.pop_back();
}

TEST_F(ActivityScreensTest, AnActivityPutsItsGiftIntoTheChests) {
  constexpr int kShards = 14504;  // from the fifth day on
  // Five days after the start is the sixth day, when the shards are already among the gifts.
  server_->clockAhead += 5 * 86400;
  const std::int64_t before = server_.player().has(TOOL, kShards);
  server_->perform(server_.player(), 31052, engine::Value::record({{"id", 1}, {"action", 1}}));
  EXPECT_EQ(server_.player().has(TOOL, kShards), before + 1);
}

TEST_F(ActivityScreensTest, WhatIsOverLeavesTheOpenScreen) {
  constexpr int kBasin = 10006;  // for the first three days
  open(kBasin);
  server_->clockAhead += 3 * 86400;
  play(10);
  EXPECT_FALSE(isOpen("CornucopiaPage") && Game->actCom->isOpenAct(kBasin));
  EXPECT_TRUE(isOpen(kActivities));
  EXPECT_FALSE(Game->actCom->isOpenAct(kBasin));
}

}  // namespace
