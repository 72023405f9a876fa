#include "config/BaseAttendantConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/GuideTarget.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/tool/ToolDB.h"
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
  ShopUITest() {
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    play(0.5);
  }
  std::int64_t gold() { return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD); }
  static std::int64_t bought(int goods) { return Game->shopDB->getShopItemDataById(goods).cur_value; }
  /// Two of them, as often as it takes.
  void buyTickets() {
    if (!isOpen("BatchBuyUI")) {
      Game->shopCom->onBtnBuyClicked(kTicket);
      play(0.3);
      clickOn("BatchBuyUI", "panMain/panCount/slider/pan/btnAdd");
    }
    clickOn("BatchBuyUI", "panMain/panCount/btnConfirm");
    if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  }
  void tapFirstRandom() {
    auto& list = OnScreen::find<engine::ScrollView>(kShop, "panMain/lvRandom");
    tap(get<Widget>(*CellWindow::of(list)->getItems().front(), "btnBuy"));
    play(0.5);
  }
};

TEST_F(ShopUITest, SeveralAreBoughtForWhatWasAsked) {
  const std::int64_t before = Game->toolDB->getToolNum(kTicketItem);
  server_->behaviours[14000] = {.error = 1};
  buyTickets();
  EXPECT_EQ(bought(kTicket), 0);
  server_->behaviours.clear();
  buyTickets();
  EXPECT_EQ(bought(kTicket), 2);
  EXPECT_EQ(gold(), 1000 - 30);
  EXPECT_EQ(Game->toolDB->getToolNum(kTicketItem), before + 2);
}

TEST_F(ShopUITest, WhatIsSoldOutCostsNothingAndComesBack) {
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
  ASSERT_TRUE(jumpToRecord(*Game->uiManager->getLayer(kShop), kTicket));
  for (Widget* const row :
       CellWindow::of(OnScreen::find<engine::ScrollView>(kShop, "panMain/lv"))->getItems()) {
    if (row->getTag() == kTicket) tap(get<Widget>(*row, "btnBuy"));
  }
  play(0.5);
  EXPECT_TRUE(isOpen("RcgTipsView")) << "he learns so in the shop as well";

  server_->clockAhead = 86400;
  Game->shopCom->reqShopData();
  play(0.5);
  EXPECT_EQ(bought(kTicket), 0);
}

TEST_F(ShopUITest, ARandomShopSellsEachThingOnceAndDrawsAnew) {
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::FIRE_SPIRIT, 10'000);
  Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM);
  play(1);
  ASSERT_TRUE(isOpen(kShop));
  RandomShops& shops = Game->shopDB->random();
  const auto drawn = shops.getRandomShopList(RandomShops::Common);
  ASSERT_FALSE(drawn.empty());
  tapFirstRandom();
  ASSERT_TRUE(isOpen("ModalDialog"));
  clickOn("ModalDialog", "panel/btn2");
  play(0.5);
  EXPECT_FALSE(shops.getRandomShopList(RandomShops::Common).front().isOnSale);

  clickOn(kShop, "panMain/panConfirm/btnConfirm");
  if (isOpen("ModalDialog")) clickOn("ModalDialog", "panel/btn2");
  play(0.5);
  EXPECT_NE(shops.getRandomShopList(RandomShops::Common), drawn);
  EXPECT_TRUE(shops.getRandomShopList(RandomShops::Common).front().isOnSale);

  clickOn(kShop, "panMain/panConfirm/btnSelect");
  clickOn("CCShopSelectUI", "panMain/pan1/cbSelected");
  clickOn("CCShopSelectUI", "panMain/btnOK");
  EXPECT_FALSE(isOpen("CCShopSelectUI"));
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
  server_->behaviours[14002] = {.delay = 1.5};
  clickOn(kShop, "panMain/panConfirm/btnConfirm");
  tapFirstRandom();
  ASSERT_TRUE(isOpen("ModalDialog"));
  clickOn("ModalDialog", "panel/btn2");
  tapFirstRandom();
  ASSERT_TRUE(isOpen("ModalDialog"));
  play(2);
  clickOn("ModalDialog", "panel/btn2");
  EXPECT_TRUE(server_.requests(14000).empty());
}

TEST_F(ShopUITest, ARandomShopThatIsRefusedDoesNotBarTheOthers) {
  server_->behaviours[14002] = {.error = 1};
  Game->shopCom->openShopUI();
  play(1);
  EXPECT_TRUE(isOpen(kShop));
}

}  // namespace
