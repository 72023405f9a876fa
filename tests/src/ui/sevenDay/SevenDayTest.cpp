/*
 * Plays through the event of the first days on a server: goals are claimed for points, points for
 * awards, days pass and a day's goods are bought. Taps go to the client, while pass() moves the
 * server's clock and lets the heartbeat bring the news. Windows with gains or a risen building
 * would lie over the event screen, so the helpers close them after each step. What the screens
 * show is then compared with the event's database, the shop and the server's player.
 */
#include <algorithm>

#include "config/ActivitySevenConfig.h"
#include "config/ShopConfig.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "rules/ShopPrices.h"
#include "server/Letters.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/UIManager.h"
#include "ui/sevenDay/SevenDayCom.h"
#include "ui/shop/ShopDB.h"
#include "util/component/RecordList.h"

namespace {

using engine::get;
using engine::Widget;

constexpr const char* kEvent = "SevenDayUI";
constexpr const char* kAwards = "SevenDayAwardUI";
constexpr int kGoals = 2;  // tabs
constexpr int kGoods = 4;
constexpr double kDay = 86400;

/// Somebody who has come far, on a server that has just opened.
class SevenDayTest : public TapTest {
 protected:
  SevenDayTest() {
    skipTales();
    Game->sevenDayCom->openSevenDayUI();
    untilOpen(kEvent);
  }

  static SevenDayDB& event() { return Game->sevenDayCom->getDB(); }
  /// Taps, once the gains of the last tap are out of the way.
  void tapOn(const Widget& widget) {
    tap(widget);
    play(0.5);
    // The window of gains would otherwise catch the next tap.
    Game->uiManager->closeView("GetGoodsView");
    play(0.2);
  }
  void chooseTab(int tab) {
    // Tabs are told apart by their tag, not by their place, and children that aren't check boxes
    // are passed over. An unknown tab fails the test.
    for (const auto& child : find<Widget>(kEvent, "panMain/panSubBtnList").getChildren()) {
      const auto* const box = dynamic_cast<const engine::CheckBox*>(child.get());
      if (box && box->getTag() == tab) return tapOn(*box);
    }
    FAIL() << "no tab " << tab;
  }
  static Widget& cellOf(const char* screen, const char* list, std::size_t place) {
    return *CellWindow::of(find<engine::ScrollView>(screen, list))->getItems().at(place);
  }
  void pass(double seconds) {
    // The clock goes first, because the agenda then carries out whatever has fallen due by the new
    // time.
    server_->clockAhead += seconds;
    server_->world.agenda.catchUp();
    play(6);                                        // the next heartbeat tells the client
    Game->uiManager->closeView("ComAwardContent");  // a building has risen meanwhile
    play(0.3);
  }
};

TEST_F(SevenDayTest, RewardsBringPointsAndPointsBringAwards) {
  const int activity = static_cast<int>(ActivitySevenConfig.activity_id_1(1));
  const auto countClaimable = [activity] {
    return std::ranges::count(Game->actCom->getDB().getActData(activity), ActState::CanSubmit,
                              &ActContent::state);
  };
  // Takes the goal in the first row. The loops below rely on claimed goals making way there for
  // those that can still be claimed.
  const auto claim = [this] { tapOn(get<Widget>(cellOf(kEvent, "panMain/panView2/lv", 0), "btnGet")); };
  chooseTab(kGoals);
  const auto all = countClaimable();
  // Two are claimed at once below, and some must be left for the later steps.
  ASSERT_GT(all, 2);
  ask(
      21052, claim, [&] { return countClaimable() < all; }, 2);
  // One point comes with each reward.
  EXPECT_EQ(event().getSevenDayPoint(), 2) << "he has taken two";

  const int first = SevenDayDB::getActAwardIds().front();
  const auto claimAward = [this] { tapOn(get<Widget>(cellOf(kAwards, "panMain/lv", 0), "btnGet")); };
  clickOn(kEvent, "panMain/panShow/panAward");
  untilOpen(kAwards);
  EXPECT_FALSE(get<Widget>(cellOf(kAwards, "panMain/lv", 0), "btnGet").isVisible()) << "too few points";
  leave(kAwards, "panMain/btnClose");
  // The first day's goals don't bring enough points, so a day passes and the second day's goals
  // follow once the first are used up.
  pass(kDay);
  while (countClaimable() > 0) claim();
  // Places count from 0, so 1 is the second day.
  tapOn(get<Widget>(cellOf(kEvent, "panMain/panShowList", 1), "row"));
  while (event().getSevenDayPoint() < 10) claim();
  // At 10 points the first award can be taken, which sets the mark; taking it clears the mark
  // again.
  EXPECT_TRUE(event().getSevenDayPointRed());
  clickOn(kEvent, "panMain/panShow/panAward");
  untilOpen(kAwards);
  ask(21101, claimAward, [first] { return event().checkSevenDayAwardIsGot(first); });
  EXPECT_FALSE(event().getSevenDayPointRed());
}

TEST_F(SevenDayTest, EachDayOpensAnotherAndItsLeadersGetLetters) {
  const auto tapDay = [this](std::size_t place) {
    tapOn(get<Widget>(cellOf(kEvent, "panMain/panShowList", place), "row"));
  };
  const auto titleOfDay = [] {
    return find<engine::Text>(kEvent, "panMain/panShow/panText/labName").getString();
  };
  const std::string first = titleOfDay();
  tapDay(1);
  EXPECT_EQ(titleOfDay(), first) << "not open yet";
  // Counted before the day ends, because the letters to the leaders go out when it does.
  const std::size_t letters = server_.player().of<server::Letters>().all.size();
  pass(kDay);
  tapDay(1);
  EXPECT_NE(titleOfDay(), first);
  EXPECT_GT(server_.player().of<server::Letters>().all.size(), letters) << "nobody has come as far as he";

  // One day has passed already, so these six make seven, and the list starts again with a new
  // round.
  pass(6 * kDay);
  EXPECT_TRUE(get<Widget>(cellOf(kEvent, "panMain/panShowList", 0), "row/panFocus").isVisible())
      << "the first day of the next round";
  // Fourteen days in all end the event: the open screen has to close by itself and no mark may
  // remain.
  pass(7 * kDay);
  EXPECT_FALSE(isOpen(kEvent)) << "it is over";
  EXPECT_FALSE(Game->sevenDayCom->isSevenDayActOpen());
  EXPECT_FALSE(Game->sevenDayCom->checkSevenDayRed());
}

TEST_F(SevenDayTest, TheGoodsOfADayAreCheapAndFew) {
  const int goods = static_cast<int>(ActivitySevenConfig.shop_id(1));
  // A fixed sum makes the price visible: what remains must be 1000 less the price of one piece.
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
  // What may still be bought is the limit less what was bought; one purchase lowers it by 1.
  const auto left = [goods] {
    const ShopGoodsData now = Game->shopDB->getShopItemDataById(goods);
    return now.max_value - now.cur_value;
  };
  EXPECT_TRUE(event().checkShopCanBuy(1));
  chooseTab(kGoods);
  // Looking at the goods is enough to clear the mark, without buying.
  EXPECT_FALSE(event().checkShopCanBuy(1)) << "he has seen them";
  const auto before = left();
  clickOn(kEvent, "panMain/panContentView2/btnBuy");
  // The window for choosing an amount doesn't have to appear, so it is confirmed only if it is
  // open.
  if (isOpen("BatchBuyUI")) clickOn("BatchBuyUI", "panMain/panCount/btnConfirm");
  clickOn("ModalDialog", "panel/btn2");
  play(0.5);
  EXPECT_EQ(left(), before - 1);
  EXPECT_EQ(server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD),
            1000 - priceOf(*ShopConfig.find(goods), 0).amount);
}

}  // namespace
