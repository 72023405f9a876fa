/*
 * Registers walks that each belong to one system type: a walk first makes something due on the
 * test server, by moving its clock, paying, giving an item or reporting deeds, and then taps
 * through the screens that hand it out. The client hears of a server change only while time is
 * played, so the helpers play on after each change. pass and pay also close the views, which means
 * that a walk has to enter again before it taps anything. takeAll does the collecting from lists,
 * and the expectations in between check the client's own counters before they are used up.
 */
#include <cmath>

#include "config/ActivityConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/ScrollView.h"
#include "lib/TimeEx.h"
#include "rules/Meals.h"
#include "server/Deeds.h"
#include "server/World.h"
#include "support/MarkWalk.h"
#include "support/ScriptedPhone.h"
#include "types/AttrType.h"
#include "types/ShopType.h"
#include "types/SystemFuncType.h"
#include "types/TaskType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/UIManager.h"
#include "ui/sevenDay/SevenDayCom.h"
#include "ui/shop/ShopCom.h"
#include "ui/task/TaskDB.h"
#include "util/component/CellWindow.h"

// Marks of tasks, activities, gifts and shops.
namespace {

using engine::Widget;

// Seconds, the unit in which the server's clockAhead is moved.
constexpr double kDay = 86400;

/// Taps the buttons in a list's rows until none is left, the first one first.
void takeAll(MarkTest& he, const char* screen, const char* list, const char* button) {
  // Looks the list up anew for each tap, because a taken reward can rearrange the rows or close
  // the screen, and a widget kept from the last round could be gone.
  const auto findNext = [&]() -> const Widget* {
    if (!he.isOpen(screen)) return nullptr;  // its activity has left with the last reward
    for (Widget* const row : CellWindow::of(he.find<engine::ScrollView>(screen, list))->getItems()) {
      const auto& take = engine::get<Widget>(*row, button);
      // A disabled button counts as nothing to take, otherwise a reward that isn't earned yet
      // would be tapped again and again.
      if (row->isVisible() && take.isVisible() && take.isEnabled()) return &take;
    }
    return nullptr;
  };
  // Each tap has to hide or disable its button or close the screen, since the loop ends only when
  // no row qualifies.
  while (const Widget* const take = findNext()) {
    he.tap(*take);
    he.play(0.3);
    he.closeNews();
  }
}

// The short play lets the closing run before the next step looks for a screen.
void leaveAll(MarkTest& he) {
  Game->uiManager->closeAllView();
  he.play(0.3);
}

// The order matters: the clock moves first, then the agenda works off what has come due by the new
// time, and only then is the client given time to hear of it.
void pass(MarkTest& he, double seconds) {
  he.server().clockAhead += seconds;
  he.server().world.agenda.catchUp();
  he.play(6);  // the next heartbeat tells the client
  leaveAll(he);
}

// Sends the purchase straight to the server in the player's name, so no shop screen takes part and
// the product needs no button.
void pay(MarkTest& he, int product) {
  he.server().perform(he.player(), 15000, engine::Value::record({{"id", product}}));
  he.play(0.5);
  leaveAll(he);
}

// --- activities ---

constexpr int kInvestment = 998;
// Like the constant above, this is a product for pay, not an activity; the matching activities
// come from E_ACT_ID.
constexpr int kFund = 999;

/// Each visit opens where something waits.
const MarkWalk activities(E_SYSTEM_TYPE::ACTIVITY, [](MarkTest& he) {
  // These three are activity numbers, used next to the named ones of E_ACT_ID.
  constexpr int kBasin = 10005;
  constexpr int kTopUps = 201;
  constexpr int kSeries = 223;
  // Six days are 518400 seconds on the server's clock, passed in one leap.
  pass(he, 6 * kDay);
  pay(he, kFund);
  pay(he, kInvestment);
  const ActivityDB& items = Game->actCom->getDB();
  for (const int activity :
       {int{E_ACT_ID::NOTICE}, int{E_ACT_ID::FUND}, int{E_ACT_ID::INVESTMENT}, int{E_ACT_ID::NEZHA_IS_COMING},
        int{E_ACT_ID::NEZHA_IS_FLYING}, kBasin, kTopUps, kSeries}) {
    // Has to stand before the first visit, while nothing is taken yet; later a count of 0 would be
    // right.
    EXPECT_GT(items.getUnGotNum(activity), 0) << ActivityConfig.name(activity);
  }
  // The cap ends the loop even if a mark never goes out, which would otherwise keep it entering
  // for ever.
  for (int visits = 0; visits < 20 && he.waiting() > 0; ++visits) {
    he.enter();
    for (const char* page : {"FundPage", "SeriesRcg", "InvestmentActUI", "GoalPage"}) {
      if (!he.isOpen(page)) continue;
      takeAll(he, page, "lv", "btnGet");
      // Pages without panCb have a single list and are done here; the others show a second list
      // after the choice, and it is emptied the same way.
      if (!engine::find<Widget>(he.find<Widget>(page, ""), "panCb")) continue;
      he.choose(page, "panCb", 2);
      takeAll(he, page, "lv", "btnGet");
    }
    leaveAll(he);
  }
});

/// What his account brings once counts as well.
const MarkWalk welfare(E_SYSTEM_TYPE::WELFARE, [](MarkTest& he) {
  constexpr int kSmallest = 3;
  // The meal's start is in minutes: 720 would give 43200 seconds, and the 30 on top lands safely
  // inside the meal instead of on its edge.
  const double lunch = mealsOfDay().front().start * 60 + 30;
  // Time can only go forward, so a day is added before the remainder is taken. At second 46800
  // with lunch at 43230 the difference is -3570, which becomes 82830, the same hour tomorrow; at
  // second 36000 it stays 7230.
  pass(he, std::fmod(lunch - TimeUtil->getTodaySecond() + kDay, kDay));
  auto& phone = dynamic_cast<ScriptedPhone&>(engine::phone());
  phone.platform = "android";
  phone.answers["getUserAge"] = 18;
  // Plays the part of the phone's SDK, which answers the client by the name of a callback and a
  // JSON text.
  phone.callClient("SDKPhoneBindCallback", R"({"code":0,"state":1})");

  he.enter();
  he.clickOn("MealPage", "pan1/btn");
  he.play(5);  // until she has eaten up
  leaveAll(he);
  // Runs once before and once after the payment, and taps the front row of the list both times.
  const auto sign = [&he] {
    he.enter();
    const auto& days = he.find<engine::ScrollView>("MonthlySignPage", "lv");
    he.tap(engine::get<Widget>(*CellWindow::of(days)->getItems().front(), "panTouch"));
    he.play(0.5);
    leaveAll(he);
  };
  sign();
  pay(he, kSmallest);
  sign();
  // Each round enters afresh, and takeAll does nothing if the visit didn't open GoalPage.
  for (int account = 0; account < 2; ++account) {
    he.enter();
    takeAll(he, "GoalPage", "lv", "btnGet");
    leaveAll(he);
  }
  // The phone is reached through a global function, so "android" would otherwise stay set for
  // whatever runs next.
  phone.platform = "windows";
});

const MarkWalk signIn(E_SYSTEM_TYPE::SIGN_IN, [](MarkTest& he) {
  he.enter();
  he.clickOn("SignInView", "panMain/btnConfirm");
});

const MarkWalk lottery(E_SYSTEM_TYPE::LOTTERY_ACT, [](MarkTest& he) {
  constexpr int kToken = 10111;
  // One token pays for the one turn below.
  he.setAmount(E_ROLE_ATTR_TYPE::TOOL, kToken, 1);
  he.play();
  he.enter();
  he.clickOn("LotteryAct", "panMain/panWheel/btnStart");
  // Waits for the flag instead of a fixed time, because the wheel needs a while to come to rest.
  he.until([] { return !Game->actCom->isLotteryRolling(); }, "the end of the turn");
});

/// Two days are open: their rewards bring points, points bring awards, and the goods are looked at.
const MarkWalk sevenDays(E_SYSTEM_TYPE::SEVENDAY, [](MarkTest& he) {
  constexpr const char* kEvent = "SevenDayUI";
  constexpr int kGoods = 4;
  pass(he, kDay);
  he.enter();
  for (const std::size_t day : {0, 1}) {
    const auto& days = he.find<engine::ScrollView>(kEvent, "panMain/panShowList");
    he.tap(engine::get<Widget>(*CellWindow::of(days)->getItems().at(day), "row"));
    for (const int goals : {2, 3}) {
      he.choose(kEvent, "panMain/panSubBtnList", goals);
      takeAll(he, kEvent, "panMain/panView2/lv", "btnGet");
    }
  }
  he.choose(kEvent, "panMain/panSubBtnList", kGoods);
  // Holds only between the two steps around it: the goals taken above bring the points, and the
  // awards taken below use the mark up.
  EXPECT_TRUE(Game->sevenDayCom->getDB().getSevenDayPointRed());
  he.clickOn(kEvent, "panMain/panShow/panAward");
  takeAll(he, "SevenDayAwardUI", "panMain/lv", "btnGet");
});

// --- what is bought ---

/// The goods that he has seen are no news when he comes again.
const MarkWalk shop(E_SYSTEM_TYPE::SHOP, [](MarkTest& he) {
  const auto visit = [&he] {
    Game->shopCom->openShopUI();
    he.play(1);
  };
  visit();
  leaveAll(he);
  he.enter();
  // The shop type serves as the number of its tab.
  he.choose("ShopUI", "panMain/panTabs", E_SHOP_TYPE::STERY_ALL);
  leaveAll(he);
  visit();
});

// Two reasons for the mark come one after the other: the offer, which counts only until it is
// seen, and the reward that a payment earns.
const MarkWalk firstTopUp(E_SYSTEM_TYPE::FIRST_CHARGE, [](MarkTest& he) {
  constexpr int kSmallest = 3;
  he.enter();
  EXPECT_EQ(he.waiting(), 0) << "he has seen the offer";
  leaveAll(he);
  pay(he, kSmallest);
  he.enter();
  he.clickOn("FirstRcg3", "panMain/btnGet");
  pass(he, kDay);  // it isn't offered once more
  he.play(5);      // until the new day's answers have come
});

const MarkWalk cards(E_SYSTEM_TYPE::MONTH_WEEK_CARD, [](MarkTest& he) { he.enter(); });

// --- tasks ---

/// Does all that the day's tasks ask for, and much of what achievements do.
void beBusy(MarkTest& he) {
  // Runs through the enum by number, so its members have to be numbered from 0 without gaps and
  // buyFromPeddler has to be the last; a deed added behind it would be left out.
  for (int deed = 0; deed <= static_cast<int>(server::Deed::buyFromPeddler); ++deed) {
    he.server().tellDeed(he.player(), static_cast<server::Deed>(deed), 100);
  }
  he.play(0.5);
}

const MarkWalk tasks(E_SYSTEM_TYPE::TASK, [](MarkTest& he) {
  constexpr const char* kTasks = "TaskView";
  beBusy(he);
  // A reference to the live data, so the counts read further down already reflect the taps before
  // them.
  const TaskDB& all = *Game->taskDB;
  for (const int type : {TaskType::DaoHang, TaskType::Daily, TaskType::Achieve})
    EXPECT_GT(all.getRedNum(type), 0);
  he.enter();
  he.choose(kTasks, "panMain/panTabs/panSelect", TaskType::DaoHang);
  takeAll(he, kTasks, "panMain/panDaoHang/scv", "btn2_");
  he.choose(kTasks, "panMain/panTabs/panSelect", TaskType::Daily);
  takeAll(he, kTasks, "panMain/panDaily/scv", "btn2_");
  // The boxes depend on what the daily list has just paid out, so this check can't move above
  // takeAll.
  EXPECT_EQ(all.boxes.getRedNum(), 4);
  for (const int box : {1, 2, 3, 4}) {
    he.clickOn(kTasks, engine::formatText("panMain/panDaily/panScore/bar/reward%d", box).c_str());
    he.play(1);
    he.closeNews();
  }
  he.choose(kTasks, "panMain/panTabs/panSelect", TaskType::Achieve);
  takeAll(he, kTasks, "panMain/panAchieve/scv", "btn2_");
  // Follows the achievements for the same reason: taking them is what fills the levels.
  EXPECT_GT(all.levels.getRedNum(), 0);
  he.clickOn(kTasks, "panMain/panAchieve/panPoints/btn1");
  takeAll(he, "AchRewardView", "panel/lv", "btn");
  leaveAll(he);

  he.enter();
  he.choose(kTasks, "panMain/panTabs/panSelect", TaskType::SlgAward);
  // The two slots take different ways: the first leads to an opening animation, the second to a
  // box screen with a button of its own.
  he.clickOn(kTasks, "panMain/panSlgAwardBox/panSlots/slot1/panOpen");
  // Closed by hand instead of waiting for the animation to end, so that the second slot can be
  // reached.
  Game->uiManager->closeView("CCSlgAwardBoxOpenAnim");
  he.play(0.5);
  he.clickOn(kTasks, "panMain/panSlgAwardBox/panSlots/slot2/panOpen");
  he.clickOn("CCSlgBoxopen", "panMain/btnOpen");
  he.play(1);
});

}  // namespace
