/*
 * Builds the shop with its two tabs: products for real money, and a page for each VIP level.
 * RechargeCom::openRcgView sends for fresh data and puts the screen up; the answers arrive as
 * events, and the table given to redrawOn says which part each of them draws again. shown_ is the
 * level on the page, changed by the arrow buttons, while asked_ keeps the level the caller wanted.
 * Purchases go back to RechargeCom, which decides whether and how they are made.
 */
#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <vector>

#include "BuildSettings.h"
#include "GameClass.h"
#include "config/Products.h"
#include "config/VipConfig.h"
#include "data/GameSystemCom.h"
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/recharge/VipPanel.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

constexpr double kDay = 86400;

/// The cards and the greatest pack come first, then the others from the dearest on.
std::vector<Product> listProducts() {
  constexpr int kGreatestPack = 9;
  const auto isListed = [](const Product& product) {
    // Gifts are listed during verification and at no other time, and types above GIFT are left out
    // in both cases.
    const bool isGift = product.type == E_PRODUCT_TYPE::GIFT && !Game->loginDB->isVerifying();
    return product.type <= E_PRODUCT_TYPE::GIFT && !isGift;
  };
  const auto place = [](const Product& product) {
    const bool isFirst = product.isCard() || product.id == kGreatestPack;
    // Smaller places come first. Pack 9 gets -991, product 12 gets -12 and product 3 gets -3,
    // which makes the order 9, 12, 3. Cards and pack 9 stand among themselves by rising id. This
    // holds while the id of a leading product and that of another add up to less than 1000.
    // "Dearest" is judged by the id, not by the price.
    return isFirst ? product.id - 1000 : -product.id;
  };
  std::vector<Product> products;
  std::ranges::copy_if(RechargeCom::getRechargeConfig(), std::back_inserter(products), isListed);
  std::ranges::sort(products, {}, place);
  return products;
}

/// What is sold for real money, and beside it what each VIP level allows and gives.
class RechargeView : public UIer {
 public:
  RechargeView(const std::string& className, const std::string& tab, std::optional<int> vip);

 private:
  // The values are the tags of the check boxes, as choose receives them, so they have to match the
  // layout.
  enum Tab { Products = 1, Privileges = 3 };

  void choose(int tab);
  void showProducts();
  void showPack(Widget& cell, const Product& pack);
  void showCard(Widget& cell, const Product& card);
  void turnTo(int vip);
  void showGift();
  void showMarks();

  std::optional<int> asked_;
  int shown_;  // the VIP level
  RadioDecorator* tabs_;
};

RechargeView::RechargeView(const std::string& className, const std::string& tab, std::optional<int> vip)
    : UIer(className, Game->rcgCom), asked_(vip), shown_(vip.value_or(Game->playerDB->getVip())) {
  using namespace GlobalEvent;
  loadFullCsb("ui/recharge/rechargeView.csb");
  bindWidgetList(*root_, {
                             {"panMain/panPrivilege/btnPre", {this, [this] { turnTo(shown_ - 1); }}},
                             {"panMain/panPrivilege/btnNext", {this, [this] { turnTo(shown_ + 1); }}},
                         });
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*root_, "panMain/panTabs"),
      {.callback = {this, [this](engine::CheckBox& chosen, bool) { choose(chosen.getTag()); }}});
  // Whoever opens the shop is taken to have seen the offer of the first top-up too.
  Game->rcgCom->setFRcgRed(false);
  // Any tab name other than "vip", the empty one included, leads to the products.
  tabs_->setRadioSelected(tab == "vip" ? Privileges : Products);
  // After a gift has been bought the page turns back to the level that was asked for, or without
  // one to the player's own level, even if the arrows had led elsewhere. The products wait for
  // top_up_state, since that brings both the card times and the list of what was bought before.
  redrawOn({
      {{ON_GET_PLAYER_DATA, ON_CURRENCY_CHANGE},
       [this] { showVipGrade(get<Widget>(*root_, "panMain/panTop")); }},
      {{Cmd::top_up_state}, [this] { showProducts(); }},
      {{Cmd::vip_award, Cmd::vip_log, ON_GET_PLAYER_DATA}, [this] { showGift(); }},
      {{Cmd::vip_award}, [this] { turnTo(asked_.value_or(Game->playerDB->getVip())); }},
      {{Cmd::vip_award, Cmd::vip_log, NOTIFY_HUD, ON_GET_PLAYER_DATA}, [this] { showMarks(); }},
  });
  // A newcomer may look around before the system is open to him.
  const auto leaveWhenClosed = [this](const engine::Value&) {
    if (!Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::RECHARGE)) destroy();
  };
  // RechargeCom sends the second of these when the server changes its switches, so an open shop
  // can close under the player's eyes. The check is made on these events and not on opening.
  for (const char* const event : {ON_SYSTEM_OPEN, ON_FUNC_STATE_CHANGE}) {
    engine::events().listen(event, {this, leaveWhenClosed}, *this);
  }
}

void RechargeView::choose(int tab) {
  get<Widget>(*root_, "panMain/panRcg").setVisible(tab == Products);
  get<Widget>(*root_, "panMain/panPrivilege").setVisible(tab == Privileges);
  // Looking at the privileges is what settles the day's reminder. The HUD event that setVipRed
  // sends also reaches showMarks, which then works out the badge anew.
  if (tab == Privileges) Game->rcgCom->setVipRed();
}

void RechargeView::showMarks() {
  // Two things must hold: gifts are waiting, and the day's reminder hasn't been settled. The badge
  // then shows the number of gifts, not of reminders.
  const bool hasGifts = Game->rcgCom->getUnGotNum() > 0 && Game->rcgCom->getVipRed();
  showBadge(get<Widget>(*root_, "panMain/panTabs/cb3/badge"), hasGifts ? Game->rcgCom->getUnGotNum() : 0);
}

// --- products ---

void RechargeView::showProducts() {
  // Icon and price are common to all products. Everything else differs between cards, which have
  // an end, and packs, which can be bought at any time.
  const auto fill = [this](Widget& cell, const Product& product) {
    get<engine::ImageView>(cell, "row/icon").loadTexture(product.icon);
    setTitleString(get<Widget>(cell, "row/btnBuy"), stringCfgCom.contentfmt("rcg_price", product.rmb));
    if (product.isCard()) {
      showCard(cell, product);
    } else {
      showPack(cell, product);
    }
  };
  showList<Product>(get<engine::ScrollView>(*root_, "panMain/panRcg/lv"),
                    get<Widget>(*root_, "panMain/panRcg/cell"), listProducts(), {this, fill}, {.perRow = 3});
}

/// The first purchase brings more.
void RechargeView::showPack(Widget& cell, const Product& pack) {
  const bool isFirst = !Game->rcgCom->getDB().isRecharged(pack.id);
  // The larger or smaller extra is chosen by this very product's history: having bought another
  // pack doesn't use up the first purchase of this one.
  const std::int64_t gift = isFirst ? pack.firstextra_gold : pack.extra_gold;
  const bool isGift = pack.type == E_PRODUCT_TYPE::GIFT;
  write(cell,
        {{"row/txtGet", isGift ? pack.gold_desc : stringCfgCom.contentfmt("rcg_diamonds", pack.diamond)},
         {"row/txtGift", gift > 0 ? stringCfgCom.contentfmt("rcg_gift", gift) : ""},
         {"row/txtLeft", ""}});
  // Flag 1 is kept for a first purchase with an extra, and it goes before the product's own flag.
  // Those are moved up by one to make room: flag_type 1 takes the text rcg_flag2, 2 takes
  // rcg_flag3. A flag_type of 0 means no flag.
  const int flag = isFirst && gift > 0 ? 1 : pack.flag_type == 0 ? 0 : pack.flag_type + 1;
  Widget& tag = get<Widget>(cell, "row/flag");
  tag.setVisible(flag > 0);
  if (flag > 0) write(tag, {{"txt", stringCfgCom.content("rcg_flag" + std::to_string(flag))}});
  const engine::Callback buy{this, [id = pack.id] { Game->rcgCom->reqRcg(id, true); }};
  // Set even though packs are always for sale: showCard may hide this button, and a cell that held
  // a card before would keep it hidden. The empty txtLeft above serves the same end.
  get<Widget>(cell, "row/btnBuy").setVisible(true);
  bindClickFunc(get<Widget>(cell, "row"), buy);
  bindClickFunc(get<Widget>(cell, "row/btnBuy"), buy);
}

/// On its last day it is sold like one that has ended.
void RechargeView::showCard(Widget& cell, const Product& card) {
  const double left = Game->rcgCom->getDB().getDataByType(card.type).time - TimeUtil->getCurTimeStamp();
  // With 100000 seconds left the cell says 2 days, as 1.16 is rounded up. With 80000 left it shows
  // the diamonds again, as for a card not bought.
  const bool isBought = left >= kDay;
  write(cell, {{"row/txtGet", card.gold_desc},
               {"row/txtGift", isBought ? stringCfgCom.contentfmt("rcg_card_left", std::ceil(left / kDay))
                                        : stringCfgCom.contentfmt("rcg_diamonds", card.diamond)},
               {"row/txtLeft", stringCfgCom.content("rcg_card_runs")}});
  get<Widget>(cell, "row/flag").setVisible(false);
  // A month card with 4 days left shows both its remaining days and the button, because buying
  // opens 5 days before the end. With 10 days left the button gives way to txtLeft.
  const bool isForSale = RechargeCom::canBuyCard(card);
  get<Widget>(cell, "row/btnBuy").setVisible(isForSale);
  get<Widget>(cell, "row/txtLeft").setVisible(!isForSale);
  const engine::Callback buy{this, [card] { Game->rcgCom->buyCard(card); }};
  // The row takes taps even while the button is hidden. buyCard then answers with a message that
  // says from how many days before the end the card can be bought.
  bindClickFunc(get<Widget>(cell, "row"), buy);
  bindClickFunc(get<Widget>(cell, "row/btnBuy"), buy);
}

// --- VIP levels ---

void RechargeView::turnTo(int vip) {
  // Keeps the page within the table: turnTo(-1) stays at 0, and a step past the top stays there.
  // It needs at least one row, and the last id must be the highest.
  shown_ = std::clamp(vip, 0, static_cast<int>(VipConfig.getIds().back()));
  showGift();
}

void RechargeView::showGift() {
  Widget& page = get<Widget>(*root_, "panMain/panPrivilege");
  write(page, {{"txtPrivilege", stringCfgCom.contentfmt("vip_level", shown_)}});
  // An arrow works if the neighbouring level has a row, so at level 0 the way back is off, as
  // there is no level -1.
  changeEnabled(get<Widget>(page, "btnPre"), VipConfig.find(shown_ - 1));
  changeEnabled(get<Widget>(page, "btnNext"), VipConfig.find(shown_ + 1));
  showPrivileges(get<engine::ScrollView>(page, "lv"), get<Widget>(page, "line"), shown_);
  Widget& gift = get<Widget>(page, "panReward");
  showVipGift(gift, get<Widget>(*root_, "panMain/item"), shown_);
  // This has to follow showVipGift, so that its text is the one that stays. Level 0 is left out
  // because the experience is read from the row below, and for 0 that would be -1.
  if (Game->loginDB->isVerifying() && shown_ > 0) {
    write(gift, {{"txtNeed", stringCfgCom.contentfmt("vip_experience", VipConfig.exp(shown_ - 1))}});
  }
}

}  // namespace

// The second entry opens the same screen at a fixed page, that of VIP level 5.
static const ScreenEntry rechargeViewEntries[] = {
    {"ui.recharge.RechargeView", "RechargeView", [] { Game->rcgCom->openRcgView(); }},
    {"ui.recharge.RechargeView.vip", "RechargeView", [] { Game->rcgCom->openRcgView("vip", 5); }},
};

/// The answers draw it anew.
void RechargeCom::openRcgView(const std::string& tab, std::optional<int> vip) {
  if (!Build.SHOW_RCG) return Game->tipMsg("暂未开放充值功能");
  // Both requests go out before the screen is made. It doesn't wait for them: it opens with what
  // RechargeDB holds and is brought up to date by the pushes.
  reqRcgLst();
  c2sGetGiftState();
  const bool inReview = Game->loginDB->isVerifying();
  // The class name given to the base differs during verification, but the class and its layout are
  // the same.
  std::make_shared<RechargeView>(inReview ? "IosVerifyRechargeView" : "RechargeView", tab, vip)->addToScene();
}
