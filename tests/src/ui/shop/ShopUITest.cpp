/*
 * Buys, draws and refreshes goods by tapping the shop screens, then compares two ends: the counts
 * and lists the client keeps in Game->shopDB and the purse of the player held by the server. The
 * tests steer that server through server_: behaviours makes a command fail or answer late,
 * clockAhead moves its clock, and requests shows what has reached it. An answer takes time to
 * arrive, so play has to run between a tap and the expectation about its result. Some tests
 * replace the ShopConfig rows with one of their own, to control a condition or an end of sale.
 */
#include "config/BaseAttendantConfig.h"
#include "config/ShopConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "rules/ShopPrices.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/GuideTarget.h"
#include "ui/shop/BuyRules.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Numbers.h"
#include "util/component/RecordList.h"

namespace {

using engine::get;
using engine::Widget;

constexpr const char* kShop = "ShopUI";
constexpr int kTicket = 11007;  // for 15 gold, ten a day
constexpr int kTicketItem = 10029;

/// Somebody with gold in the shops.
class ShopUITest : public TapTest {
 protected:
  // The tests count on this starting sum, for instance in 1000 - 30. The short play gives the
  // client time to learn of it before a test taps anything.
  ShopUITest() {
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    play(0.5);
  }
  // Read from the server's player, so it shows what was really paid, whatever the client displays.
  std::int64_t gold() { return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD); }
  // The client's own count of purchases, which follows the server's answer. Together with gold()
  // it covers both ends of a purchase.
  static std::int64_t bought(int goods) { return Game->shopDB->getShopItemDataById(goods).cur_value; }
  /// Two of them, as often as it takes.
  void buyTickets() {
    // The window opens with a count of one and btnAdd makes it two. If it is still open after a
    // refused purchase, the count already stands at two and another tap on btnAdd would make it
    // three.
    if (!isOpen("BatchBuyUI")) {
      Game->shopCom->onBtnBuyClicked(kTicket);
      play(0.3);
      clickOn("BatchBuyUI", "panMain/panCount/slider/pan/btnAdd");
    }
    clickOn("BatchBuyUI", "panMain/panCount/btnConfirm");
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  }
  // The list must have at least one row, since front() of an empty list is undefined. Tests that
  // need the row after a change call this again instead of keeping the reference.
  static Widget& firstRow(const char* screen, const char* list) {
    return *CellWindow::of(OnScreen::find<engine::ScrollView>(screen, list))->getItems().front();
  }
  // The tag of a tab is the E_SHOP_TYPE value of its shop. Children of the panel that aren't check
  // boxes are passed over.
  void chooseTab(int tag) {
    for (const auto& tab : find<Widget>(kShop, "panMain/panTabs").getChildren()) {
      const auto* const box = dynamic_cast<const engine::CheckBox*>(tab.get());
      if (box && box->getTag() == tag) tap(*box);
    }
    play(0.5);
  }
  /// To all that he is asked.
  void agree() {
    while (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  }
  void passMidnight() {
    // Adds a day of 86400 seconds to whatever the clock is ahead already, so it can be called more
    // than once.
    server_->clockAhead += 86400;
    play(10);  // until the next heartbeat
  }
  // The newest message is the last item of the list. Without an open TipsView there is no list to
  // look in, hence the empty string.
  static std::string lastToast() {
    if (!isOpen("TipsView")) return "";
    return get<engine::Text>(*find<engine::ListView>("TipsView", "lv").getItems().back(), "cell/txt")
        .getString();
  }
  void tapFirstRandom() {
    tap(get<Widget>(firstRow(kShop, "panMain/lvRandom"), "btnBuy"));
    play(0.5);
  }
};

TEST_F(ShopUITest, SeveralAreBoughtForWhatWasAsked) {
  const std::int64_t before = Game->toolDB->getToolNum(kTicketItem);
  // 14000 is the command that buys. While it fails, the count must stay at 0; once the failure is
  // lifted, the same taps buy two for 2 * 15 = 30 gold, and the refused attempt must not show in
  // the sum.
  server_->behaviours[14000] = {.error = 1};
  buyTickets();
  EXPECT_EQ(bought(kTicket), 0);
  server_->behaviours.clear();
  buyTickets();
  EXPECT_EQ(bought(kTicket), 2);
  EXPECT_EQ(gold(), 1000 - 30);
  EXPECT_EQ(Game->toolDB->getToolNum(kTicketItem), before + 2);
}

TEST_F(ShopUITest, DiamondsPayWhatGoldLacks) {
  // Two tickets cost 30 and he has 10 gold, so 20 are lacking. One diamond stands in for one gold:
  // 100 - 20 leaves 80.
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 10);
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, 100);
  buyTickets();
  EXPECT_EQ(gold(), 0);
  EXPECT_EQ(server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND), 80);
}

TEST(ShopPricesTest, EachOfSeveralHasAPriceOfItsOwn) {
  ShopConfigRow goods;
  // The entries are the prices of the first, second and third piece; the last one also holds for
  // any further piece.
  for (const double amount : {50, 100, 150}) goods.discount_price.push_back({1, 11, amount});
  EXPECT_EQ(priceOf(goods, 0), (Triple{1, 11, 50}));
  // With one bought already, four more are pieces two to five: 100 for the second, then 150 for
  // each of the other three, 550 in all.
  EXPECT_EQ(priceOf(goods, 1, 4), (Triple{1, 11, 100 + 3 * 150}));
}

TEST_F(ShopUITest, EveryShopSellsOneAndMany) {
  using namespace E_SHOP_TYPE;
  // Enough of each currency set here that no purchase turns into a question of what is lacking.
  constexpr double kRich = 1e6;
  for (int i = 0; i <= E_CURRENCY_ATTR::SPIRIT_CRYSTAL; ++i) setAmount(E_ROLE_ATTR_TYPE::ASSETS, i, kRich);
  for (const int score :
       {E_OTHER_ATTR::LEAGUE_DONATE, E_OTHER_ATTR::BALLON_SCORE, E_OTHER_ATTR::FISHING_SCORE}) {
    setAmount(E_ROLE_ATTR_TYPE::OTHER, score, kRich);
  }
  play(0.5);
  for (const int shop :
       {COMMON_SHOP, TOOL_SHOP, BOW, LEAGUE, LUNDAO, DEVILTOWN, BALLON, FISH_TRAVEL, FISHING}) {
    SCOPED_TRACE(shop);
    // These shops have a screen of their own, opened by another call; the rest are tabs of ShopUI.
    // The paths below the two screens are the same, so the loop needs only the name.
    const bool isAlone = shop == DEVILTOWN || (shop >= BALLON && shop <= FISHING);
    const char* const screen = isAlone ? "ComShopUI" : kShop;
    isAlone ? Game->shopCom->openComShopUI(shop) : Game->shopCom->openShopUI(shop);
    play(1);
    const int id = firstRow(screen, "panMain/lv").getTag();
    // A copy, taken with the balance before the tap, so that the purchase can't change what the
    // expectations are computed from.
    const ShopGoodsData goods = Game->shopDB->getShopItemDataById(id);
    const Triple price = goods.discount_price.front();
    const auto held = Game->getNum(price.type, price.id);
    tap(get<Widget>(firstRow(screen, "panMain/lv"), "btnBuy"));
    play(0.3);
    // Goods that open BatchBuyUI are bought twice over, to cover prices that rise from piece to
    // piece. The others are bought singly, right from the tap.
    const int count = isOpen("BatchBuyUI") ? 2 : 1;
    if (count == 2) {
      clickOn("BatchBuyUI", "panMain/panCount/slider/pan/btnAdd");
      clickOn("BatchBuyUI", "panMain/panCount/btnConfirm");
    }
    agree();
    play(0.5);
    EXPECT_EQ(bought(id), count);
    // The 0 says that none was bought before. With prices of 50 and 100, a count of two would take
    // 150 from the balance.
    const std::int64_t left = held - static_cast<std::int64_t>(priceOf(*goods.row, 0, count).amount);
    EXPECT_EQ(Game->getNum(price.type, price.id), left);
    // The league shop shows its currency in its own label, which has to follow the purchase, in
    // the shortened form that unitConvert gives.
    if (shop == LEAGUE) {
      EXPECT_EQ(find<engine::Text>(screen, "panMain/panRes/itemRes1/labNum").getString(),
                common_util::unitConvert(left));
    }
    // The next shop must open afresh, or isOpen and firstRow could still find a screen of the last
    // one.
    Game->uiManager->closeAllView();
    play(0.3);
  }
}

TEST_F(ShopUITest, EachShopOpensAtItsTopAndKeepsItsPlaceWhileHeBuys) {
  Game->shopCom->openShopUI();
  play(1);
  auto& list = find<engine::ScrollView>(kShop, "panMain/lv");
  // A purchase refreshes the rows, and the list must not jump back to the top under his finger.
  // Another tab shows other goods, so there the offset has to return to 0. The reference stays in
  // use after the change of tab, as both shops share one list.
  list.jumpTo({0, 300});
  Game->shopCom->reqToBuyShopItem(kTicket);
  play(0.5);
  EXPECT_EQ(bought(kTicket), 1);
  EXPECT_EQ(list.getOffset().y, 300);
  chooseTab(E_SHOP_TYPE::TOOL_SHOP);
  EXPECT_EQ(list.getOffset().y, 0);
}

TEST_F(ShopUITest, WhatGoesWrongOnTheWayCostsNothing) {
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT, 10'000);
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SPIRIT_STONE, 100'000);
  Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM);
  play(1);
  // Held by reference, so the condition below reads the list as it is at that moment and sees the
  // first goods go off sale.
  const auto& drawn = Game->shopDB->random().getRandomShopList(RandomShops::Common);
  const auto buyRandom = [this] {
    tapFirstRandom();
    agree();
  };
  ask(Cmd::shop_buy, buyRandom, [&drawn] { return !drawn.front().isOnSale; });

  chooseTab(E_SHOP_TYPE::SCORE);
  const int goods = firstRow(kShop, "panMain/lv").getTag();
  // One purchase gives the refresh something to reset: its success is recognised by this count
  // falling from 1 to 0.
  Game->shopCom->reqToBuyShopItem(goods);
  play(0.5);
  ASSERT_EQ(bought(goods), 1);
  const std::int64_t before = gold();
  const auto refresh = [this] {
    clickOn(kShop, "panMain/panRefresh/btnRefresh");
    agree();
  };
  ask(
      14004, refresh, [goods] { return bought(goods) == 0; }, 2);
  // Each refresh he agreed to costs 20 gold, so 40 are gone in all.
  EXPECT_EQ(gold(), before - 2 * 20) << "he has agreed twice";
}

TEST_F(ShopUITest, ADayThatEndsInAnOpenShopBringsBackWhatItSells) {
  const Triple free{E_ROLE_ATTR_TYPE::RECOVER, RandomShops::getRecoverTypeByRandomType(RandomShops::Common)};
  // Draws once and tells whether it was allowed: RcgTipsView appears in place of a draw beyond the
  // day's number. The free draws are set to 0 each time, so that a draw has to be paid for and
  // counts against the limit.
  const auto draw = [this, free] {
    setAmount(free.type, free.id, 0);
    play(0.3);
    clickOn(kShop, "panMain/panConfirm/btnConfirm");
    agree();
    play(0.3);
    return !isOpen("RcgTipsView");
  };
  Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM);
  play(1);
  const auto allowed = RandomShops::getRandomShopMaxBuyNum(RandomShops::Common);
  // The same tool as kTicketItem. A draw takes one of these before it asks for gold.
  constexpr int kToken = 10029;
  setAmount(E_ROLE_ATTR_TYPE::TOOL, kToken, 1);
  setAmount(free.type, free.id, 0);
  play(0.3);
  clickOn(kShop, "panMain/panConfirm/btnConfirm");
  // Just one dialog is answered here, not all of them as agree() would do. A second one would be
  // the question about gold, which mustn't come while he holds a token.
  if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");  // a companion away wants something
  EXPECT_FALSE(isOpen("ModalDialog")) << "he has what it takes";
  play(0.3);
  EXPECT_EQ(Game->toolDB->getToolNum(kToken), 0);
  EXPECT_EQ(gold(), 1000);
  // The token paid for the first draw, so the loop starts at 1 and makes allowed - 1 draws at 20
  // gold each. With 5 allowed, four would be paid and 920 gold left.
  for (std::int64_t i = 1; i < allowed; ++i) EXPECT_TRUE(draw());
  EXPECT_FALSE(draw()) << "more only with a VIP level";
  EXPECT_EQ(gold(), 1000 - 20 * (allowed - 1));
  leave("RcgTipsView", "panel/btnClose");
  // Ten is the whole day's allowance of tickets, so nothing is left to buy until midnight.
  Game->shopCom->reqToBuyShopItem(kTicket, 10);
  play(0.5);
  EXPECT_FALSE(Game->shopDB->getShopItemDataById(kTicket).isCanBuy);
  passMidnight();
  // The draw clears the free ones again, even on the new day. Its success therefore shows that the
  // day's limit has started anew.
  EXPECT_TRUE(draw());
  EXPECT_TRUE(Game->shopDB->getShopItemDataById(kTicket).isCanBuy);
}

TEST_F(ShopUITest, WhoLacksSomethingIsToldWhatAndPaysNothing) {
  Game->shopCom->openShopUI();  // it asks how far he is in the arenas
  play(1);
  Game->shopCom->openComShopUI(E_SHOP_TYPE::DEVILTOWN);
  play(1);
  Game->uiManager->closeAllView();
  constexpr int kCave = E_SHOP_TYPE::SLG_CAVE_SHOP + 1;
  constexpr int kGoods = 1;
  // For each column, met is a value this player satisfies and unmet one he doesn't. Size alone
  // doesn't tell which: lv passes with 1 and fails with 99999, ss_rank passes with 4000 and fails
  // with 1. The tip is either a message or the name of a view that opens instead.
  const struct {
    const char* column;
    int met, unmet;
    const char *condition, *tip;
    int page = E_SHOP_TYPE::COMMON_SHOP;
  } cases[] = {{"bow_rank", 1, 9999, "需段位赛第9999名", "名次还不够"},
               {"bow_section", 1, 9, "需斗神段位", "段位还不够"},
               {"eli_id", 1, 10, "需攻破第十殿·定判王", "先攻破第十殿·定判王"},
               {"lv", 1, 99999, "需99999级", "等级还不够"},
               {"vip_lv", 0, 5, "需特权5级", "RcgTipsView"},
               {"dh_lv", 1100, 9500, "需登仙圆满", "境界还不够"},
               {"league_lv", 1, 10, "需山门10级", "山门等级还不够"},
               {"ss_rank", 4000, 1, "需天梯赛第1名", "名次还不够"},
               {"fairyLand_lv", 1, 8, "需洞天8级", "洞天等级还不够", kCave}};
  for (const auto& [column, met, unmet, condition, tip, page] : cases) {
    SCOPED_TRACE(column);
    // The order matters: the unmet value is loaded last, so its row is still in force when the
    // button is tapped after this loop.
    for (const int value : {met, unmet}) {
      ShopConfig.load(
          engine::formatText("id,page,price,discount_price,%s\nint,int,triples,triples,int\n"
                             "%d,%d,\"{{1,11,10}}\",\"{{1,11,10}}\",%d\n",
                             column, kGoods, page, value));
      const BuyCheck check = checkShopCanBuy(Game->shopDB->getShopItemDataById(kGoods));
      EXPECT_EQ(check.passes, value == met);
      EXPECT_EQ(check.condition, value == unmet ? condition : "");
      const std::int64_t before = gold();
      // Sent straight to the server, past the client's check, to see that both apply the same
      // rule. The row costs 10 gold, taken only when the condition is met.
      server_->perform(server_.player(), Cmd::shop_buy,
                       engine::Value::record({{"page", page}, {"id", kGoods}, {"num", 1}}));
      EXPECT_EQ(gold(), value == met ? before - 10 : before) << "the server says the same";
    }
    Game->shopCom->onBtnBuyClicked(kGoods);
    EXPECT_TRUE(isOpen(tip) || lastToast() == tip) << lastToast();
    play(3);
    Game->uiManager->closeAllView();
  }
}

TEST_F(ShopUITest, WhatIsSoldOutCostsNothingAndComesBack) {
  // Uses up the ten a day for 150 gold. What follows is measured against the gold and the number
  // of requests after this purchase.
  Game->shopCom->reqToBuyShopItem(kTicket, 10);
  play(0.5);
  const std::int64_t left = gold();
  const std::size_t before = server_.requests(14000).size();
  Game->shopCom->onBtnBuyClicked(kTicket);
  play(0.5);
  EXPECT_FALSE(isOpen("BatchBuyUI") || isOpen("ModalDialog"));
  EXPECT_EQ(server_.requests(14000).size(), before);
  EXPECT_EQ(gold(), left);
  EXPECT_TRUE(isOpen("RcgTipsView")) << "a VIP level would allow more";
  Game->uiManager->closeAllView();
  Game->shopCom->openShopUI();
  play(1);
  // The list holds widgets only for rows near the view, so the ticket has to be scrolled to before
  // its row can be found by its tag.
  ASSERT_TRUE(jumpToRecord(*Game->uiManager->getLayer(kShop), kTicket));
  for (Widget* const row :
       CellWindow::of(OnScreen::find<engine::ScrollView>(kShop, "panMain/lv"))->getItems()) {
    if (row->getTag() == kTicket) tap(get<Widget>(*row, "btnBuy"));
  }
  play(0.5);
  EXPECT_TRUE(isOpen("RcgTipsView")) << "he learns so in the shop as well";

  // Here the data is asked for directly, without waiting for the heartbeat to notice the new day.
  server_->clockAhead = 86400;
  Game->shopCom->reqShopData();
  play(0.5);
  EXPECT_EQ(bought(kTicket), 0);
}

TEST_F(ShopUITest, ARandomShopSellsEachThingOnceAndDrawsAnew) {
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT, 10'000);
  // Clearing shopDB forgets what the client knew, but the server remembers that this shop was
  // fetched. The mark for something new is therefore set the first time and not the second.
  for (const bool isNew : {true, false}) {
    Game->shopDB->clear();  // as a new login does
    Game->shopCom->reqToGetRandomShopData(RandomShops::Common);
    play(0.5);
    EXPECT_EQ(Game->shopDB->getCheckRandomRed(), isNew);
  }
  Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM);
  play(1);
  ASSERT_TRUE(isOpen(kShop));
  RandomShops& shops = Game->shopDB->random();
  // A copy, unlike a reference to the list, keeps the old goods for the comparison after the next
  // draw.
  const auto drawn = shops.getRandomShopList(RandomShops::Common);
  ASSERT_FALSE(drawn.empty());
  tapFirstRandom();
  ASSERT_TRUE(isOpen("ModalDialog"));
  clickOn("ModalDialog", "panel/btn2");
  play(0.5);
  EXPECT_FALSE(shops.getRandomShopList(RandomShops::Common).front().isOnSale);
  EXPECT_FALSE(Game->shopDB->getCheckRandomRed()) << "he has seen what is there";

  clickOn(kShop, "panMain/panConfirm/btnConfirm");
  if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  play(0.5);
  EXPECT_NE(shops.getRandomShopList(RandomShops::Common), drawn);
  EXPECT_TRUE(shops.getRandomShopList(RandomShops::Common).front().isOnSale);

  clickOn(kShop, "panMain/panConfirm/btnSelect");
  clickOn("CCShopSelectUI", "panMain/pan1/cbSelected");
  clickOn("CCShopSelectUI", "panMain/btnOK");
  EXPECT_FALSE(isOpen("CCShopSelectUI"));
  // The check box in pan1 puts 1 into the selection. After the next refresh, each of the goods
  // must belong to an attendant of gradation 1.
  EXPECT_EQ(shops.getRandomShopSelectList(RandomShops::Common), std::set<int>{1});
  Game->shopCom->reqToRefreshRandomTime(RandomShops::Common);
  play(0.5);
  for (const RandomShopGoodsData& goods : shops.getRandomShopList(RandomShops::Common)) {
    EXPECT_EQ(BaseAttendantConfig.gradation(ToolDB::getItemToAttendantId(goods.tool_tid)), 1);
  }
}

TEST_F(ShopUITest, WhatHasBeenDrawnAnewSinceTheQuestionIsNotBought) {
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT, 10'000);
  Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM);
  play(1);
  // The late answer leaves the old goods on the screen long enough for him to be asked about one
  // of them.
  server_->behaviours[14002] = {.delay = 1.5};
  clickOn(kShop, "panMain/panConfirm/btnConfirm");
  tapFirstRandom();
  ASSERT_TRUE(isOpen("ModalDialog"));
  clickOn("ModalDialog", "panel/btn2");
  tapFirstRandom();
  ASSERT_TRUE(isOpen("ModalDialog"));
  // Two seconds outlast the delay of 1.5, so the list is replaced while the question stands.
  // Agreeing now would name goods that are gone, and no purchase may be sent.
  play(2);
  clickOn("ModalDialog", "panel/btn2");
  EXPECT_TRUE(server_.requests(14000).empty());
}

TEST_F(ShopUITest, GoodsWhoseSaleHasEndedLeaveAndAreNotAskedFor) {
  constexpr int kGoods = 1;
  // The sale lasts five seconds: one passes while the shop opens, and the six further on carry it
  // past the end with the question still open.
  const auto end = static_cast<std::int64_t>(server_->now()) + 5;
  ShopConfig.load(
      engine::formatText("id,page,price,discount_price,type,start_time,end_time\n"
                         "int,int,triples,triples,int,int,int\n"
                         "%d,1,\"{{1,11,10}}\",\"{{1,11,10}}\",1,1,%d\n",
                         kGoods, end));
  Game->shopCom->openShopUI();
  play(1);
  EXPECT_EQ(firstRow(kShop, "panMain/lv").getTag(), kGoods);
  Game->shopCom->onBtnBuyClicked(kGoods);
  ASSERT_TRUE(isOpen("ModalDialog"));
  play(6);
  agree();
  EXPECT_TRUE(server_.requests(Cmd::shop_buy).empty()) << "it has ended while he was asked";
  // The loaded config has this single row, so the list is empty once it has left.
  EXPECT_TRUE(CellWindow::of(OnScreen::find<engine::ScrollView>(kShop, "panMain/lv"))->getItems().empty());
  Game->shopCom->onBtnBuyClicked(kGoods);
  EXPECT_FALSE(isOpen("ModalDialog"));
}

TEST_F(ShopUITest, ARandomShopThatIsRefusedDoesNotBarTheOthers) {
  // Opening the shop also asks for the random goods. Their failure must not keep the screen from
  // opening.
  server_->behaviours[14002] = {.error = 1};
  Game->shopCom->openShopUI();
  play(1);
  EXPECT_TRUE(isOpen(kShop));
}

}  // namespace
