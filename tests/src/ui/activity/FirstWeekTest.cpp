/*
 * Plays seven days in a row with a player who fulfils what the activities ask for, and checks that
 * each day opens new ones and leaves no reward behind. Each round moves the clock, raises the
 * player's deeds on the server with workHard, and then goes through the sign-in view, both
 * activity screens and the seven-day event by tapping. The walk relies on takeAll, which looks for
 * the next button that can be tapped until there is none. The order matters: progress has to be
 * made before the screens are visited, and views are closed between them so that none covers the
 * next.
 */
#include <algorithm>
#include <set>

#include "config/DhConfig.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "lib/protocol/Commands.h"
#include "server/Companions.h"
#include "server/Deeds.h"
#include "server/Equipment.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/DailySignCom.h"
#include "ui/common/UIManager.h"
#include "ui/sevenDay/SevenDayCom.h"
#include "util/component/RecordList.h"

namespace {

using engine::get;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

/// Somebody who does all that is asked for, and each day takes what he gets for it.
class FirstWeekTest : public TapTest {
 protected:
  FirstWeekTest() {
    skipTales();
    standAfter(600);
    setPower(1e6);
  }

  // Whatever news a tap brings up is closed at once, as it would lie over the next widget to be
  // tapped.
  void tapOn(const Widget& widget) {
    tap(widget);
    play(0.2);
    closeNews();
  }
  void nextDay() {
    server_->clockAhead += 86400;
    // The server first works off what the skipped day had in store, so the heartbeat that follows
    // reports the finished state.
    server_->world.agenda.catchUp();
    play(6);  // the next heartbeat tells the client
    Game->uiManager->closeAllView();
    play(0.3);
  }
  void workHard() {
    server::Player& player = server_.player();
    // Covers the deeds up to and including travel; one added after it in the enumeration would
    // need this bound moved.
    for (int deed = 0; deed <= static_cast<int>(server::Deed::travel); ++deed) {
      player.of<server::Deeds>().ever[static_cast<server::Deed>(deed)] += 1000;
    }
    const auto& realms = DhConfig.getIds();
    const auto realm = std::ranges::find(realms, player.has(PLAYER, E_BASE_ATTR::DH_ID)) - realms.begin();
    // Four realms further, but not past the last: with 30 realms, index 2 becomes 6 and index 28
    // becomes 29. An id that isn't listed gives the index past the end and so also ends at the
    // last.
    setAmount(PLAYER, E_BASE_ATTR::DH_ID,
              static_cast<double>(realms[std::min(static_cast<std::size_t>(realm) + 4, realms.size() - 1)]));
    for (auto& [tid, companion] : player.of<server::Companions>().owned) companion.breach += 3;
    refineAll();
  }
  /// As far as the smith allows.
  void refineAll() {
    constexpr int kLevels = 100;
    server::Player& player = server_.player();
    setAmount(ASSETS, E_CURRENCY_ATTR::SILVER, 1e9);
    for (const engine::Value& worn : server::listWorn(player).items()) {
      for (const engine::Value& piece : worn["equips"].items()) {
        // Each request offers a hundred copies of the piece's own id, and the silver is set high
        // beforehand, so that neither limits the refining.
        const engine::Value::List pieces(kLevels, piece["tid"]);
        server_->perform(player, Cmd::equip_refine,
                         engine::Value::record({{"pos", worn["pos"]}, {"tids", pieces}}));
      }
    }
  }

  /// Null when nothing waits in what shows of a page's list.
  static const Widget* findReward(const char* page, const char* list) {
    if (!isOpen(page)) return nullptr;
    auto& view = find<engine::ScrollView>(page, list);
    for (Widget* const row : CellWindow::of(view)->getItems()) {
      const auto& button = get<Widget>(*row, "btnGet");
      const engine::Size size = button.getContentSize();
      // The window may hold rows that are scrolled out or half cut off. The middle of the button
      // decides, since a tap there has to land inside the list.
      const bool isInView = view.contains(button.convertToWorld({size.width / 2, size.height / 2}));
      if (isInView && button.isVisible() && button.isEnabled()) return &button;
    }
    return nullptr;
  }
  void takeAll(const char* page, const char* list) {
    constexpr int kMost = 40;
    // The reward is searched for anew after each tap, because taking one may change the rows. The
    // bound turns a button that never goes away into a failure instead of an endless loop.
    for (int i = 0; i < kMost; ++i) {
      const Widget* const reward = findReward(page, list);
      if (!reward) return;
      tapOn(*reward);
    }
    ADD_FAILURE() << page << " always has another reward";
  }

  /// The tabs of a screen of activities on which something waits.
  void visit(const char* screen) {
    until([screen] { return isOpen(screen); }, screen);
    auto& strip = find<engine::ListView>(screen, "panMain/lvTabs");
    for (std::size_t i = 0; i < strip.getItems().size(); ++i) {
      // The tab's tag is the activity's id, so tabs with nothing to take are passed over without
      // being opened.
      if (Game->actCom->getDB().getUnGotNum(strip.getItems()[i]->getTag()) == 0) continue;
      strip.scrollToItem(i, 0);
      play(0.1);
      tapOn(*strip.getItems()[i]);
      takeAll("GoalPage", "lv");
      // These two pages have a second tab with rewards of its own, so the list is emptied once
      // before and once after the switch.
      for (const char* page : {"FundPage", "SeriesRcg"}) {
        if (!isOpen(page)) continue;
        takeAll(page, "lv");
        tapOn(find<Widget>(page, "panCb/cb2"));
        takeAll(page, "lv");
      }
      if (isOpen("MonthlySignPage"))
        Game->dailySignCom->onSignGetClicked(Game->dailySignCom->getCurSignDay());
    }
    play(0.3);
    Game->uiManager->closeAllView();
    play(0.3);
  }
  /// What the latest of its days gives, or all of them.
  void visitEvent(int days, bool all) {
    constexpr const char* kEvent = "SevenDayUI";
    constexpr const char* kAwards = "SevenDayAwardUI";
    Game->sevenDayCom->openSevenDayUI();
    untilOpen(kEvent);
    const auto& list = find<engine::ScrollView>(kEvent, "panMain/panShowList");
    // With days = 3 this opens only index 2, the third day; with all it runs from index 0 to days
    // - 1.
    for (int day = all ? 0 : days - 1; day < days; ++day) {
      tapOn(get<Widget>(*CellWindow::of(list)->getItems().at(static_cast<std::size_t>(day)), "row"));
      for (const int activityTab : {2, 3}) {
        for (const auto& tab : find<Widget>(kEvent, "panMain/panSubBtnList").getChildren()) {
          const auto* const box = dynamic_cast<const engine::CheckBox*>(tab.get());
          if (box && box->getTag() == activityTab) tapOn(*box);
        }
        takeAll(kEvent, "panMain/panView2/lv");
      }
    }
    tapOn(find<Widget>(kEvent, "panMain/panShow/panAward"));
    untilOpen(kAwards);
    const auto window = CellWindow::of(find<engine::ScrollView>(kAwards, "panMain/lv"));
    for (std::size_t i = 0; i < SevenDayDB::getActAwardIds().size(); ++i) {
      // takeAll sees only what is in view, so each award is brought there before it is called.
      window->jumpToItem(i, 0.5F);
      play(0.1);
      takeAll(kAwards, "panMain/lv");
    }
    Game->uiManager->closeAllView();
    play(0.3);
  }

  static std::set<int> listOpen() {
    std::set<int> open;
    for (const auto& ids : {Game->actCom->getActIds(), Game->actCom->getWelfareIds()}) {
      open.insert(ids.begin(), ids.end());
    }
    return open;
  }
  // Counted over the activities that are open, from the client's store and not from the screens,
  // so it also notices rewards that visit failed to reach.
  static std::int64_t countClaimable() {
    std::int64_t count = 0;
    for (const int activity : listOpen()) {
      if (activity == E_ACT_ID::FUND || activity == E_ACT_ID::GIFT_CODE) continue;  // he hasn't bought it
      count += std::ranges::count(Game->actCom->getDB().getActData(activity), ActState::CanSubmit,
                                  &ActContent::state);
    }
    return count;
  }
};

TEST_F(FirstWeekTest, EachDayOpensSomethingAndAllOfItCanBeTaken) {
  const std::set<int> openings[] = {{201, 10006}, {206}, {16}, {205}, {9005}, {21}, {9006, 10005}};
  std::set<int> before;
  int day = 0;
  for (const std::set<int>& opening : openings) {
    SCOPED_TRACE(++day);
    if (day > 1) nextDay();
    const std::set<int> open = listOpen();
    for (const int activity : opening) EXPECT_TRUE(open.contains(activity) && !before.contains(activity));
    // Replaced and not added to, so an opening counts as new when it wasn't there the day before.
    before = open;
    const ActContent* const logins = Game->actCom->getDB().getActContent(1601);
    // Activity 16 opens on the third day and counts it: progress is 1 on day 3 and 5 on day 7.
    // Before that 0 is expected, also while the item doesn't exist.
    EXPECT_EQ(logins ? logins->progress : 0, std::max(day - 2, 0)) << "the day on which it begins counts";
    workHard();

    EXPECT_EQ(Game->actCom->get7CanSubmitNum(), 1);
    Game->actCom->openSignInView();
    play(0.3);
    closeNews();
    tapOn(find<Widget>("SignInView", "panMain/btnConfirm"));
    Game->uiManager->closeAllView();
    EXPECT_EQ(Game->actCom->get7CanSubmitNum(), 0);

    Game->actCom->openActView();
    visit("ActivityView");
    Game->actCom->openWelfareView();
    visit("WelfareView");
    EXPECT_EQ(countClaimable(), 0);
    EXPECT_FALSE(Game->dailySignCom->checkDailySignRed());
    // On the first six days only the latest day of the event is visited. The seventh goes through
    // all of them again, for what later progress has completed.
    visitEvent(day, day == std::ssize(openings));
  }
  EXPECT_FALSE(Game->actCom->bShowSignInView()) << "he has come on seven days";
  const SevenDayDB& event = Game->sevenDayCom->getDB();
  EXPECT_GE(event.getSevenDayPoint(), SevenDayDB::getMaxPoint());
  for (const int award : SevenDayDB::getActAwardIds()) EXPECT_TRUE(event.checkSevenDayAwardIsGot(award));
}

}  // namespace
