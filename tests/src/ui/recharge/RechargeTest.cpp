/*
 * Checks paying from the tap to the goods: the shop, cards, the fund, gifts and special offers. On
 * a desktop the client asks the maker's test service, which runs inside the test and is tied to
 * the game server; on a phone the payment goes through a scripted SDK. What was bought comes from
 * the game server, so most checks look at the player's holdings and not at the payment's answer.
 */
#include <asio/io_context.hpp>

#include "Settings.h"
#include "config/ActivityContentConfig.h"
#include "config/Products.h"
#include "config/VipConfig.h"
#include "data/ChannelInfo.h"
#include "data/LocalDB.h"
#include "data/LoginCom.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/scene/Scheduler.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "server/Cards.h"
#include "server/MakerService.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/UIManager.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopDB.h"
#include "util/component/RecordList.h"

namespace {

using engine::get;
using engine::Value;
using engine::Widget;

constexpr const char* kShop = "RechargeView";
constexpr double kDay = 86400;

/// Somebody who pays by the maker's test way, as every desktop does.
class RechargeTest : public TapTest {
 protected:
  RechargeTest() {
    // The maker's service has no thread of its own here: it gets its turn through the engine's
    // peers, and poll() runs what is ready without waiting. The result tells whether anything was
    // done.
    game_.engine.peers.push_back([this] { return context_.poll() > 0; });
    settings().set("test_recharge_url=" + maker_.address() + "/api/test_recharge.php");
    maker_.game = server_.operator->();
    play(0.5);
  }

  static std::int64_t diamonds() { return Game->currencyDB->getDiamond(); }
  /// The buy button of a product's cell, by its place in the list.
  static void tapProduct(std::size_t place) {
    auto& list = find<engine::ScrollView>(kShop, "panMain/panRcg/lv");
    tap(get<Widget>(*CellWindow::of(list)->getItems().at(place), "row/btnBuy"));
  }
  void openShop(const char* tab = "") {
    Game->rcgCom->openRcgView(tab);
    untilOpen(kShop);
  }
  void pass(double seconds) {
    // The clock moves first, so that catchUp() finds what has fallen due by then.
    server_->clockAhead += seconds;
    server_->world.agenda.catchUp();
    play(6);  // the next heartbeat tells the client
  }

  // Stands before maker_, which is built on it: members are constructed in this order and
  // destroyed in the reverse one.
  asio::io_context context_;
  server::MakerService maker_{context_, engine::realTimeScheduler(), 0, settings().text("sign_salt")};
};

TEST_F(RechargeTest, WhoeverTapsTwicePaysOnceAndGetsMoreTheFirstTime) {
  constexpr std::size_t kSmallest = 8;
  const Product& pack = *findProduct(3);
  int saved = 0;
  server_->saveNow = {this, [&saved] { ++saved; }};
  openShop();
  tapProduct(kSmallest);
  play(0.3);  // it has been sold already
  tapProduct(kSmallest);
  play(2);
  // The first purchase of a product adds firstextra_gold, a later one extra_gold. After two, the
  // sum has the plain diamonds twice and each extra once.
  EXPECT_EQ(diamonds(), pack.diamond + pack.firstextra_gold);
  EXPECT_EQ(saved, 1) << "the world is written at once";
  EXPECT_TRUE(Game->rcgCom->getDB().isRecharged(3));
  tapProduct(kSmallest);
  play(2);
  EXPECT_EQ(diamonds(), 2 * pack.diamond + pack.firstextra_gold + pack.extra_gold);
  EXPECT_EQ(Game->playerDB->getVip(), 1);
}

TEST_F(RechargeTest, APaymentThatFailsLeavesEverythingAsItWas) {
  constexpr std::size_t kSmallest = 8;
  openShop();
  // A reference into the map, so each assignment below changes how the service treats the requests
  // that follow.
  auto& way = maker_.behaviours["/api/test_recharge.php"];
  way = {.silent = true};
  tapProduct(kSmallest);
  play(10);
  EXPECT_EQ(diamonds(), 0);
  // The answer takes 1.5 seconds and the second tap comes at 1.2, so it must not start another
  // purchase: the sum is that of a single one.
  way = {.delay = 1.5};
  tapProduct(kSmallest);
  play(1.2);
  tapProduct(kSmallest);  // nobody has answered yet
  play(3);
  EXPECT_EQ(diamonds(), findProduct(3)->diamond + findProduct(3)->firstextra_gold);
  way = {.delay = 10};
  tapProduct(kSmallest);
  play(8.5);
  EXPECT_FALSE(isOpen("TipsView")) << "what he has paid for has come, whatever the answer says";
  // Lets the answer, due at 10 seconds, arrive before the test ends.
  play(2);
}

TEST_F(RechargeTest, WhatIsSoldOnceIsRefusedTheSecondTimeAndTheBuyerLearnsIt) {
  constexpr int kFund = 999;
  Game->actCom->openActById(E_ACT_ID::FUND);
  untilOpen("FundPage");
  clickOn("FundPage", "btnBuy");
  play(2);
  EXPECT_TRUE(Game->actCom->getDB().isFundBought());
  EXPECT_FALSE(find<Widget>("FundPage", "btnBuy").isVisible());
  // VIP experience serves as the measure of what has been paid: a refused purchase must leave it
  // as it was.
  const std::int64_t paid = server_.player().has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP_EXP);
  Game->rcgCom->reqRcg(kFund, true);  // from another device
  play(0.5);
  EXPECT_TRUE(isOpen("TipsView"));
  EXPECT_EQ(server_.player().has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP_EXP), paid);
}

/// The publisher's payment service takes the money, and the game server hears of it from there.
TEST_F(RechargeTest, OnAPhoneThePaymentServiceTakesTheMoney) {
  constexpr const char* kWaiting = "CCRechargeWaiting";
  constexpr std::size_t kSmallest = 8;
  const std::int64_t bought = findProduct(3)->diamond + findProduct(3)->firstextra_gold;
  ScriptedPhone& phone = game_.engine.phone();
  const auto countPayments = [&phone] {
    return std::ranges::count_if(phone.calls, [](const ScriptedPhone::Call& call) {
      return call.function == "doSDKHandle" && call.arguments[0]["method"] == Value("1");
    });
  };
  const auto pay = [this, &phone] {
    // The game server hears of the purchase first; the callback only ends the client's waiting,
    // and its "{}" says nothing of the goods.
    server_->perform(server_.player(), 15000, Value::record({{"id", 3}}));
    phone.callClient("SDKPayCallback", "{}");
    play(0.5);
  };
  openShop();
  // The platform decides whether a tap goes to the test service or to the SDK.
  phone.platform = "ios";
  phone.answers["getAppInfo"] = "{}";

  tapProduct(kSmallest);  // he changes his mind: the service only says that it is over
  untilOpen(kWaiting);
  play(1);
  phone.callClient("SDKPayCallback", R"({"code":-1})");
  play(8);
  EXPECT_FALSE(isOpen(kWaiting));
  tapProduct(kSmallest);  // it never answers
  play(8);
  EXPECT_FALSE(isOpen(kWaiting));
  EXPECT_EQ(diamonds(), 0);

  tapProduct(kSmallest);
  untilOpen(kWaiting);
  // The two abandoned attempts asked for payment as well, so this is the third.
  EXPECT_EQ(countPayments(), 3);
  pay();
  EXPECT_FALSE(isOpen(kWaiting)) << "it has been paid";
  EXPECT_EQ(diamonds(), bought);

  tapProduct(kSmallest);  // the answer comes when he has left
  play(0.5);
  // The client is at the login scene when the purchase is made. After it has connected afresh its
  // diamonds must include it, with extra_gold, as it is the second one.
  Game->loginCom->doChangeToLoginScence();
  play(1);
  pay();
  Game->resetData();
  Game->initNetWork();
  play(2);
  EXPECT_EQ(diamonds(), bought + findProduct(3)->diamond + findProduct(3)->extra_gold);
  phone.platform = "windows";
}

TEST_F(RechargeTest, ACardRunsAndCanBeBoughtAgainOnItsLastDays) {
  EXPECT_EQ(Game->rcgCom->getDiscount(), 1);
  EXPECT_TRUE(Game->rcgCom->getMonthCardRed());
  Game->rcgCom->openMonthWeekCard();
  untilOpen("MonthWeekCard");
  EXPECT_FALSE(Game->rcgCom->getMonthCardRed()) << "looked at today";
  clickOn("MonthWeekCard", "panMain/month/btnMonth");
  play(2);
  EXPECT_TRUE(Game->rcgCom->isBoughtMonthCard());
  EXPECT_FALSE(Game->rcgCom->isBoughtWeekCard());
  EXPECT_EQ(Game->rcgCom->getDiscount(), 0.8);
  EXPECT_EQ(Game->rcgCom->getMult(), 1.2);
  EXPECT_FALSE(find<Widget>("MonthWeekCard", "panMain/month/btnMonth").isVisible());
  leave("LvUpView", "panel/btnClose");  // it also brings experience
  leave("MonthWeekCard", "panMain/btnClose");

  const Product& card = *findProduct(kMonthCard);
  EXPECT_FALSE(RechargeCom::canBuyCard(card));
  // buyCard() has to refuse by itself, not just the button: times stays 1.
  Game->rcgCom->buyCard(card);
  play(2);
  EXPECT_EQ(server_.player().of<server::MonthCard>().times, 1);
  pass(26 * kDay);
  openShop();
  tapProduct(0);
  play(2);
  EXPECT_EQ(server_.player().of<server::MonthCard>().times, 2);
  // 26 and 33 days make 59, and the card still runs; two more make 61, and it has ended. That fits
  // two terms of 30 days joined end to end; a term counted from the second purchase would have
  // ended at 56.
  pass(33 * kDay);
  EXPECT_TRUE(Game->rcgCom->isBoughtMonthCard()) << "the days that were left count as well";
  pass(2 * kDay);
  EXPECT_FALSE(Game->rcgCom->isBoughtMonthCard());
}

TEST_F(RechargeTest, TheFirstTopUpBringsItsGiftOnce) {
  constexpr const char* kOffer = "FirstRcg3";
  Game->rcgCom->openFrcgView();
  untilOpen(kOffer);
  EXPECT_FALSE(find<Widget>(kOffer, "panMain/btnGet").isVisible());
  clickOn(kOffer, "panMain/btnRcg");
  tapProduct(8);
  play(2);
  leave(kShop, "panMain/btnClose");
  const auto claim = [this] {
    // The offer may still be open from the last attempt.
    if (!isOpen(kOffer)) Game->rcgCom->openFrcgView();
    untilOpen(kOffer);
    clickOn(kOffer, "panMain/btnGet");
  };
  const auto isDone = [] { return Game->rcgCom->getRedNum() == 0; };
  EXPECT_EQ(Game->rcgCom->getRedNum(), 1);
  // The first claim is refused and must not be repeated by the client. The second is answered late
  // and must not be sent twice, so the count ends at 2.
  server_->behaviours[15004] = {.error = 1};
  claim();
  play(2);
  EXPECT_FALSE(isDone());
  EXPECT_EQ(server_.requests(15004).size(), 1) << "a refusal ends it";
  server_->behaviours[15004] = {.delay = 1.5};
  claim();
  play(3);
  EXPECT_TRUE(isDone());
  EXPECT_EQ(server_.requests(15004).size(), 2);
  EXPECT_FALSE(Game->rcgCom->isOpenFrcg());
  Game->rcgCom->openFrcgView();
  untilOpen(kShop);
  EXPECT_EQ(find<engine::Text>(kShop, "panMain/panPrivilege/txtPrivilege").getString(), "特权5级");
}

TEST_F(RechargeTest, GiftsOfVipLevelsAreBoughtFromTheHighestDown) {
  constexpr const char* kLevelUp = "LvUpView";
  server_.player().grant({{E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP_EXP, 300}});
  untilOpen(kLevelUp);
  EXPECT_EQ(Game->playerDB->getVip(), 2);
  const auto buy = [this] { clickOn(kLevelUp, "panel/panReward/btnGet"); };
  const auto buyNext = [this, buy] {
    Game->uiManager->closeView("GetGoodsView");  // what the last one has brought
    play(0.5);
    buy();
  };
  buy();
  EXPECT_TRUE(isOpen("RcgTipsView")) << "he has no diamonds";
  leave("RcgTipsView", "panel/btnClose");
  // 97 pays for all three gifts: 58 for that of level 2, bought first, and 39 for the other two
  // together.
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND, 97);
  play(0.5);
  ask(11101, buy, [] { return Game->rcgCom->getDB().hasGot(2); });
  EXPECT_EQ(diamonds(), 97 - 58);
  buyNext();
  buyNext();
  play(1);
  EXPECT_FALSE(isOpen(kLevelUp)) << "there is none left";
  EXPECT_EQ(diamonds(), 0);
}

TEST_F(RechargeTest, ASpecialOfferIsBoughtOnceAndLeaves) {
  constexpr const char* kOffer = "RmbRcg";
  const ActContent* const offer = Game->actCom->getLvGiftData();
  ASSERT_TRUE(offer);
  const int content = offer->content_id;
  const Triple gift = ActivityContentConfig.award(content).front();
  const auto held = Game->getNum(gift.type, gift.id);
  Game->actCom->openRmbRcgView(content);
  untilOpen(kOffer);
  tap(kOffer, "panMain/btnRcg");
  // Two taps in a row must still bring the gift only once, as the amount below shows.
  tap(kOffer, "panMain/btnRcg");
  play(2);
  EXPECT_FALSE(isOpen(kOffer)) << "there is no more of it";
  EXPECT_EQ(Game->getNum(gift.type, gift.id), held + static_cast<std::int64_t>(gift.amount));
  Game->actCom->openRmbRcgView(content);
  play(0.5);
  EXPECT_FALSE(isOpen(kOffer));
}

TEST_F(RechargeTest, TheServerCanCloseTheTopUp) {
  standAfter(0);
  openShop();
  EXPECT_TRUE(isOpen(kShop)) << "also for a newcomer";
  // Only is_open_rarge is 0. The push has to close a shop that is already open as well as turn
  // rcgEnabled() off.
  server_.player().push(11212, Value::record({{"is_open_exchge", 1}, {"is_open_rarge", 0}}));
  play(0.5);
  EXPECT_FALSE(isOpen(kShop));
  EXPECT_FALSE(Game->rcgCom->rcgEnabled());
}

TEST_F(RechargeTest, WhileAStoreExaminesTheClientItSellsPlainGifts) {
  // Set on both sides, in the client's channel data and in the maker's, so that they agree.
  g_channelInfo.package_verify = 0;
  maker_.channel.set("package_verify", 0);
  Game->rcgCom->openRcgView();
  untilOpen("IosVerifyRechargeView");
  auto& list = find<engine::ScrollView>("IosVerifyRechargeView", "panMain/panRcg/lv");
  const auto buyDearest = [this, &list] {
    constexpr std::size_t kGift = 3;
    tap(get<Widget>(*CellWindow::of(list)->getItems().at(kGift), "row/btnBuy"));
    play(2);
  };
  buyDearest();
  EXPECT_EQ(diamonds(), findProduct(28, true)->diamond);
  leave("LvUpView", "panel/btnClose");

  ScriptedPhone& phone = game_.engine.phone();
  phone.platform = "ios";
  phone.answers["getAppInfo"] = "{}";
  buyDearest();
  const auto call = std::ranges::find(phone.calls, "doSDKHandle", &ScriptedPhone::Call::function);
  ASSERT_NE(call, phone.calls.end());
  // Unreadable JSON becomes an empty Value, so the checks below fail instead of the test breaking
  // off.
  const Value payment = engine::readJson(call->arguments[0]["param"].toText()).value_or(Value());
  EXPECT_EQ(payment["product_id"], Value(28));
  EXPECT_EQ(payment["product_desc"], Value(findProduct(28, true)->gold_desc)) << "what the examiner has seen";
  constexpr int kFund = 999;
  const std::size_t calls = phone.calls.size();
  Game->rcgCom->reqRcg(kFund);
  EXPECT_EQ(phone.calls.size(), calls) << "the store knows nothing of it";
  phone.platform = "windows";
  // g_channelInfo is global and outlives the fixture, so it is put back for the tests that follow.
  g_channelInfo = {};
}

TEST_F(RechargeTest, TheVipPageTellsHowOftenAttemptsCanBeBought) {
  const struct {
    int goods;
    const char *first, *more;
  } offers[] = {{992, "每天可购买%s次天梯赛次数", "天梯赛购买次数增加至%s次"},
                {999, "每天可购买%s次段位赛次数", "段位赛购买次数增加至%s次"},
                {989, "每周阴兵借道可购买%s次重置次数", "阴兵借道每周购买次数增加至%s次"}};
  for (const auto& [goods, first, more] : offers) {
    std::int64_t before = 0;
    for (const std::int64_t level : VipConfig.getIds()) {
      SCOPED_TRACE(engine::formatText("%d at level %d", goods, level));
      const std::int64_t limit = ShopDB::getLimitMaxValueByVip(goods, level);
      const std::string line = engine::formatText(level == 0 ? first : more, limit);
      // A level has the line only where its limit is higher than that of the level before: limits
      // of 1, 1 and 2 would be told at the first and the third. This needs getIds() in rising
      // order.
      EXPECT_EQ(std::ranges::count(VipConfig.desc(level), line), limit > before ? 1 : 0);
      before = limit;
    }
  }
}

TEST(VipLevels, FollowTheExperience) {
  // Here exp is what it takes to leave a level: 99 is still level 0, 100 is level 1. The last
  // level has no next one, so 9000 stays at 2 and findMissing(2, 400) gives nothing. From level 1
  // with 120, 300 - 120 = 180 are missing.
  VipConfig.load("id,exp\nint run,int\n0,100\n1,300\n2,800\n");
  EXPECT_EQ(VipConfig.levelOf(99), 0);
  EXPECT_EQ(VipConfig.levelOf(100), 1);
  EXPECT_EQ(VipConfig.levelOf(9000), 2) << "the highest";
  EXPECT_EQ(VipConfig.findMissing(1, 120), 180);
  EXPECT_EQ(VipConfig.findMissing(2, 400), std::nullopt);
}

}  // namespace
