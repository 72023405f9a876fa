/*
 * Shows the shops either behind tabs or one by itself, with the same class for both; the layout
 * decides, since a layout without a tab row leaves the tabs and choices null. The shop on show is
 * the state that nearly everything reads: a tab picks the first shop of its group, a choice picks
 * one within it, and both end in drawing goods and currencies again. Messages and events redraw
 * parts of the screen, and a tick each second renews what depends on time. The openers at the end
 * request data first and build the screen in a callback.
 */
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/ShopPrices.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowCom.h"
#include "ui/common/CostText.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/league/LeagueCom.h"
#include "ui/rank/RankCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/GoodsCell.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/shop/ShopPurse.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;
using namespace E_SHOP_TYPE;

namespace {

/// The system that opens a shop; 0 for those that are there from the start.
int systemOf(int shop) {
  switch (shop) {
    case RANDOM:
      return E_SYSTEM_TYPE::RANDOM_SHOP_COMMON;
    case RANDOM_TAL:
      return E_SYSTEM_TYPE::RANDOM_SHOP_TAL;
    case LUNDAO:
      return E_SYSTEM_TYPE::LUNDAO_SHOP;
    default:
      return 0;
  }
}

bool isRandom(int shop) { return shop == RANDOM || shop == RANDOM_TAL; }
// Whatever isn't RANDOM_TAL counts as Common, ordinary shops included, so the result means
// something only where isRandom holds.
int kindOf(int shop) { return shop == RANDOM_TAL ? RandomShops::Talismans : RandomShops::Common; }

/// The shops that a tab holds; the first one opens with it.
std::vector<int> shopsOf(int tab) {
  if (tab == SCORE) return {BOW, LEAGUE, LUNDAO};
  if (tab == STERY_ALL) return {RANDOM, RANDOM_TAL};
  // A tab without a group has the same number as its only shop.
  return {tab};
}
// The way back from shopsOf: LEAGUE gives SCORE, and SCORE holds LEAGUE. A shop added to a group
// there has to be added here too, or the wrong tab would be marked.
int tabOf(int shop) {
  if (isRandom(shop)) return STERY_ALL;
  if (shop == BOW || shop == LEAGUE || shop == LUNDAO) return SCORE;
  return shop;
}

/// All shops, or only one of those that have a page of their own. The tags of tabs and choices are an
/// `E_SHOP_TYPE`.
class ShopUI : public UIer {
 public:
  ShopUI(const std::string& className, const std::string& layout, int shop);

 private:
  void onSecondEvent() override;
  void chooseTab(int tab);
  void chooseShop(int shop);
  void showChoices();
  void showGoods();
  void fitLists();
  void showRandom();
  void showCounters();
  void showPrice();
  void showCurrencies();
  void showNews();
  void askToRefresh();
  void onDraw();
  void askToDraw();

  // A shop and not a tab: while LUNDAO is on show, this is LUNDAO and the marked tab is SCORE.
  int shop_;
  // Set together with choices_ or not at all, so a test of this one covers both.
  RadioDecorator* tabs_ = nullptr;
  RadioDecorator* choices_ = nullptr;
};

ShopUI::ShopUI(const std::string& className, const std::string& layout, int shop)
    : UIer(className, Game->shopCom), shop_(shop) {
  loadFullCsb(layout);
  // Reads shop_ at the click, so the kind follows what was chosen since the screen was built.
  const auto select = [this] { Game->shopCom->openShopSelectUI(kindOf(shop_)); };
  bindWidgetList(*root_, {
                             {"panMain/panRefresh/btnRefresh", {this, [this] { askToRefresh(); }}},
                             {"panMain/panConfirm/btnConfirm", {this, [this] { onDraw(); }}},
                             {"panMain/panConfirm/btnSelect", {this, select}},
                         });
  if (auto* const row = engine::find<Widget>(*root_, "panMain/panTabs")) {
    tabs_ = &RadioDecorator::decorate(
        *row, {.callback = {this, [this](CheckBox& tab, bool) { chooseTab(tab.getTag()); }}});
    choices_ = &RadioDecorator::decorate(
        get<Widget>(*root_, "panMain/panChoices"),
        {.callback = {this, [this](CheckBox& choice, bool) { chooseShop(choice.getTag()); }}});
    // The shop asked for may stand anywhere in its group, so its tab is worked out: RANDOM marks
    // STERY_ALL.
    tabs_->setRadioSelected(tabOf(shop_), false);
    showChoices();
  }
  // Cmd::random_shop stands in two lists because new random goods concern both the list and the
  // price of the next draw, which showCurrencies draws through showPrice.
  redrawOn({
      {{Cmd::shop_goods, Cmd::random_shop, Cmd::top_up_state, Cmd::ladder_grade, Cmd::arena_places,
        GlobalEvent::ON_ROLE_VIP_UPGRADE, GlobalEvent::ON_LEAGUE_CHANGE},
       [this] { showGoods(); }},
      {{Cmd::update_player_attr, Cmd::update_tool, Cmd::random_shop, Cmd::league_items, Cmd::my_league_items,
        GlobalEvent::ON_CURRENCY_CHANGE},
       [this] { showCurrencies(); }},
      {{GlobalEvent::NOTIFY_HUD}, [this] { showNews(); }},
  });
  scheduleUpdate();
}

// Time runs on without a message from the server, so what depends on it is renewed here: the
// counters of a random shop, or the sale times of the cells at hand.
void ShopUI::onSecondEvent() {
  if (isRandom(shop_)) {
    showCounters();
  } else if (const auto window = CellWindow::of(get<engine::ScrollView>(*root_, "panMain/lv"))) {
    for (Widget* cell : window->getItems()) {
      const ShopGoodsData goods = Game->shopDB->getShopItemDataById(cell->getTag());
      // Leaves the loop at once, because showGoods fills the very list whose cells are being
      // walked.
      if (!Game->shopDB->isShow(goods)) return showGoods();  // their sale has ended
      showSaleTime(*cell, goods);
    }
  }
}

// --- which shop ---

void ShopUI::chooseTab(int tab) {
  // Only the tab of the random shops is checked here. LUNDAO isn't the first of its tab, so its
  // own check in chooseShop is enough.
  const bool isOpen =
      tab != STERY_ALL || Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::RANDOM_SHOP_COMMON);
  // The mark goes back to the tab of shop_, which hasn't changed yet.
  if (!isOpen) return tabs_->setRadioSelected(tabOf(shop_), false);
  // Has to change before showChoices, which takes both the row and its mark from shop_. The check
  // in chooseShop can't lead back to the former shop after this, so the first shop of a group has
  // to be open by now: RANDOM was checked above, and BOW needs no system.
  shop_ = shopsOf(tab).front();
  showChoices();
  chooseShop(shop_);
}

void ShopUI::chooseShop(int shop) {
  const int system = systemOf(shop);
  if (system != 0 && !Game->gameSystemCom->checkSystemOpenAndTips(system)) {
    // Only the callbacks of tabs and choices lead here, so choices_ is set.
    return choices_->setRadioSelected(shop_, false);
  }
  shop_ = shop;
  // Several shops share a list, and without this a shop would open where the last one was left.
  get<engine::ScrollView>(*root_, isRandom(shop) ? "panMain/lvRandom" : "panMain/lv").jumpTo({});
  showGoods();
  // The first currency depends on the shop, so the purse changes along with the goods.
  showCurrencies();
}

void ShopUI::showChoices() {
  const std::vector<int> shops = shopsOf(tabOf(shop_));
  const auto show = [](CheckBox& choice, int shop, std::size_t) {
    // This tag comes back to chooseShop when the choice is tapped, so it has to be the shop's
    // number.
    choice.setTag(shop);
    setTitleString(choice, stringCfgCom.content("shop_name_" + std::to_string(shop)));
  };
  choices_->updateRadioItems(shops, {this, show}, get<CheckBox>(*root_, "panMain/choice"));
  // A single shop needs no row of choices. fitLists goes by the same rule when it shares out the
  // room, so the two have to change together.
  get<Widget>(*root_, "panMain/panChoices").setVisible(shops.size() > 1);
  choices_->setRadioSelected(shop_, false);
}

// --- what it sells ---

void ShopUI::showGoods() {
  // A refresh is an article with a price of its own, and this is its id; 0 means that the shop has
  // none.
  const int refreshGoods = refreshOf(shop_);
  get<Widget>(*root_, "panMain/lv").setVisible(!isRandom(shop_));
  get<Widget>(*root_, "panMain/lvRandom").setVisible(isRandom(shop_));
  get<Widget>(*root_, "panMain/panConfirm").setVisible(isRandom(shop_));
  Widget& refresh = get<Widget>(*root_, "panMain/panRefresh");
  refresh.setVisible(refreshGoods != 0);
  // Needed on each redraw, as the room depends on shop_.
  fitLists();
  if (isRandom(shop_)) return showRandom();
  if (refreshGoods != 0) {
    const auto price = Game->shopDB->getShopItemDataById(refreshGoods).discount_price;
    // The test guards front(), which must not be called on an empty price.
    if (!price.empty()) addToolAttr(get<Widget>(refresh, "panCost"), price.front(), ItemTap::getWay);
  }
  const auto fill = [](Widget& cell, const ShopGoodsData& goods) {
    // onSecondEvent reads this tag to look the goods up again.
    cell.setTag(static_cast<int>(goods.row->id));
    decorateShopItem(cell, goods);
  };
  auto& list =
      showList<ShopGoodsData>(get<engine::ScrollView>(*root_, "panMain/lv"),
                              get<Widget>(*root_, "panMain/panItem"), Game->shopDB->getShopListByPage(shop_),
                              {this, fill}, {.hint = &get<Widget>(*root_, "panMain/txtEmpty")});
  list.setGuide([](const ShopGoodsData& goods) { return goods.row->id; });
}

/// They take the room that choices above and buttons below leave.
void ShopUI::fitLists() {
  // Say panMain is 1000 high and a random shop shows below tabs and choices: height is 1000 - 214
  // = 786, the list starts at 200 and gets 786 - 54 - 200 = 532. It ends at 732, which leaves the
  // 54 up to 786 for the purse.
  constexpr float kPurse = 54;
  const bool hasChoices = tabs_ && shopsOf(tabOf(shop_)).size() > 1;
  // Choices count only where there are tabs, so BOW on a page of its own gets 104 although its
  // group holds three shops.
  const float top = hasChoices ? 214.0F : tabs_ ? 164.0F : 104.0F;
  const float foot = isRandom(shop_) ? 200.0F : refreshOf(shop_) != 0 ? 104.0F : 28.0F;
  const float height = get<Widget>(*root_, "panMain").getContentHeight() - top;
  Widget& purse = get<Widget>(*root_, "panMain/panRes");
  purse.setPositionY(height - purse.getContentHeight());
  for (const char* name : {"panMain/lv", "panMain/lvRandom"}) {
    Widget& list = get<Widget>(*root_, name);
    list.setPositionY(foot);
    list.setContentHeight(height - kPurse - foot);
  }
}

/// Who looks at the goods needs no dot for them.
void ShopUI::showRandom() {
  // Each redraw of a random shop comes through here, so the flag is written only while it is still
  // up.
  if (Game->shopDB->getCheckRandomRed()) Game->shopDB->setCheckRandomRed(false);
  const int kind = kindOf(shop_);
  // Holds a copy of kind, which stays valid after this method has returned.
  const auto fill = [kind](Widget& cell, const RandomShopGoodsData& goods) {
    showRandomGoods(cell, goods, kind);
  };
  showList<RandomShopGoodsData>(get<engine::ScrollView>(*root_, "panMain/lvRandom"),
                                get<Widget>(*root_, "panMain/panItemRandom"),
                                Game->shopDB->random().getRandomShopList(kind), {this, fill},
                                {.perRow = 2, .hint = &get<Widget>(*root_, "panMain/txtEmpty")});
  get<Widget>(*root_, "panMain/panConfirm/btnSelect").setVisible(shop_ == RANDOM);
  // The texts depend on the kind, so they are written now and not only with the next second.
  showCounters();
}

/// How often the goods can be drawn anew: for nothing, which comes back with time, and for a price.
void ShopUI::showCounters() {
  const int kind = kindOf(shop_);
  const std::int64_t free = RandomShops::getRandomShopNum(kind);
  const std::int64_t most = RandomShops::getMostFree(kind);
  const std::int64_t paid = RandomShops::getRandomShopMaxBuyNum(kind);
  // With 10 paid draws a day and 3 of them used, 7 are left.
  const std::int64_t left = paid - Game->shopDB->random().getRandomShopTodayUsedTime(kind);
  const double next = RandomShops::getRandomShopTime(kind) - TimeUtil->getCurTimeStamp();
  // A full stock has nothing to wait for: 2 of 5 shows the time until the next free draw, 5 of 5 a
  // fixed text.
  const std::string when =
      free >= most ? stringCfgCom.content("shop_free_full") : TimeEx::Get24FormatStr(next);
  write(*root_,
        {{"panMain/panConfirm/txtFreeNum", stringCfgCom.contentfmt("shop_free_draws", free, most, when)},
         {"panMain/panConfirm/txtBuyTime",
          stringCfgCom.contentfmt("shop_paid_draws", Game->playerDB->getVip(), left, paid)}});
}

/// What another draw costs, with the gold that stands in for missing items.
void ShopUI::showPrice() {
  const Triple token = tokensForNewGoods(kindOf(shop_));
  // The last part of the price is gold when the items fall short, and the items themselves when
  // they suffice. Comparing its type with the token's therefore tells whether the gold panel is
  // needed. The price must have at least one part.
  const Triple last = priceOfNewGoods(kindOf(shop_), Game->getNum(token.type, token.id)).back();
  addToolAttr(get<Widget>(*root_, "panMain/panConfirm/panToken"), token, ItemTap::getWay);
  Widget& gold = get<Widget>(*root_, "panMain/panConfirm/panGold");
  gold.setVisible(last.type != token.type);
  addToolAttr(gold, last, ItemTap::getWay);
}

void ShopUI::showCurrencies() {
  const auto show = [this](const char* cell, const Triple& currency) {
    // The third value is what the player owns, where a price would hold what he has to pay.
    addToolAttr(get<Widget>(*root_, cell),
                {currency.type, currency.id, static_cast<double>(Game->getNum(currency.type, currency.id))});
  };
  show("panMain/panRes/itemRes1", currencyOf(shop_));
  show("panMain/panRes/itemRes2", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD});
  show("panMain/panRes/itemRes3", {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::DIAMOND});
  // The gold for a draw depends on how many items he has, so it is worked out again whenever the
  // purse is.
  if (isRandom(shop_)) showPrice();
}

/// Leads to random goods that the player hasn't seen.
void ShopUI::showNews() {
  if (!tabs_) return;
  for (CheckBox* const tab : tabs_->getRadioChildren()) {
    // Runs for each tab, so that a dot is also taken away once the flag is down.
    showDot(get<Widget>(*tab, "badge"), tab->getTag() == STERY_ALL && Game->shopDB->getCheckRandomRed());
  }
}

// --- new goods ---

void ShopUI::askToRefresh() {
  // The button shows only where refreshOf isn't 0, so this is the id of a real article.
  const int goods = refreshOf(shop_);
  // Looks the price up at each call, so text and cost follow a discount that changes in between.
  const auto price = [goods] { return Game->shopDB->getShopItemDataById(goods).discount_price; };
  const auto text = [price] {
    // The text names the first part of the price only, while the whole of it goes along as the
    // cost.
    const AttrData cost = Game->attrCom->getAttrData(price().front());
    return stringCfgCom.contentfmt("shop_buy_tips_4", cost.name, cost.num);
  };
  // The order holds a copy of shop_, so it goes to the shop that was asked about even if another
  // one is chosen before the answer.
  Game->shopCom->ask(this,
                     {.check = [goods] { return ShopCom::checkIsLeft(goods); },
                      .text = text,
                      .cost = price,
                      .send = [shop = shop_] { Game->shopCom->reqToRefreshShop(shop); },
                      .silencedAs = tabs_ ? std::optional<std::string>("shop_bow_refresh") : std::nullopt});
}

/// What a companion who marches wants would be gone.
void ShopUI::onDraw() {
  const auto isWanted = [](const RandomShopGoodsData& goods) {
    // Only a positive number stands for a companion, so other items drop out before the team is
    // searched. Goods no longer on sale can't be lost and don't count.
    const int companion = ToolDB::getItemToAttendantId(goods.tool_tid);
    return goods.isOnSale && companion > 0 && Game->slgCom->checkAttendentInTeam(companion);
  };
  // The talismans go straight on; the list is searched only for RANDOM.
  if (shop_ != RANDOM ||
      std::ranges::none_of(Game->shopDB->random().getRandomShopList(RandomShops::Common), isWanted)) {
    return askToDraw();
  }
  // Agreeing leads to askToDraw and not to the draw itself, so a second question about the price
  // may follow.
  Game->shopCom->ask(this, {.text = [] { return stringCfgCom.content("shop_buy_tips_3"); },
                            .send = [this] { askToDraw(); },
                            .silencedAs = "shop_refresh_att"});
}

/// Items pay for a draw as far as they go, and gold for the rest. Only for gold is he asked.
void ShopUI::askToDraw() {
  constexpr int kPrivilege = 4;
  const int kind = kindOf(shop_);
  const auto draw = [kind] { Game->shopCom->reqToRefreshRandomTime(kind); };
  // A free draw goes out at once, without a price or a question.
  if (RandomShops::getRandomShopNum(kind) > 0) return draw();

  const Triple token = tokensForNewGoods(kind);
  // Counts the items at each call, so check, text and cost go by what he owns at that moment.
  const auto cost = [kind, token] { return priceOfNewGoods(kind, Game->getNum(token.type, token.id)); };
  const auto ask = [this, token, cost, draw] {
    Question question{.check = [cost] { return Game->checkEnoughAndTips(cost()); },
                      .cost = cost,
                      .send = draw,
                      .silencedAs = "2"};
    // With enough items the text stays unset; check, cost and send are the same either way.
    if (!Game->checkEnough(token)) {
      question.text = [cost] { return stringCfgCom.contentfmt("shop_buy_tips_2", costText(cost())); };
    }
    Game->shopCom->ask(this, question);
  };
  // Only hands ask over. The draws used today go along, and the question comes when the callback
  // runs.
  Game->tinyCom->openBuyTimesByVipPrvge(kPrivilege, RandomShops::getRandomShopVipPriv(kind),
                                        Game->shopDB->random().getRandomShopTodayUsedTime(kind),
                                        engine::Callback{this, ask});
}

}  // namespace

// The table is built at program start, but its functions read Game only when they are called.
static const ScreenEntry shopUIEntries[] = {
    {"ui.shop.ShopUI", "ShopUI", [] { Game->shopCom->openShopUI(); }},
    {"ui.shop.ShopUI.scores", "ShopUI", [] { Game->shopCom->openShopUI(BOW); }},
    {"ui.shop.ShopUI.random", "ShopUI", [] { Game->shopCom->openShopUI(RANDOM); }},
    {"ui.shop.ComShopUI", "ComShopUI", [] { Game->shopCom->openComShopUI(DEVILTOWN); }},
};

/// Some goods are only for those who have come far in the arenas.
static void askForArenas() {
  // None of these gets a callback here, so the caller goes on without waiting for the answers.
  Game->bowCom->reqToGetBowRank();
  Game->bowCom->reqToGetBowData();
  Game->bowCom->reqToBowSsList();
  Game->rankCom->reqRank(E_RANK_TYPE::BOW);
}

/// A random shop that the server refuses to show doesn't bar the others.
void ShopCom::openShopUI(int shop) {
  askForArenas();
  const auto open = [shop] {
    std::make_shared<ShopUI>("ShopUI", "ui/shop/CCShopUI.csb", shop == 0 ? int{COMMON_SHOP} : shop)
        ->addToScene();
  };
  // Only reqShopData carries the callback that opens the screen. Random goods that arrive later
  // reach it through Cmd::random_shop.
  reqToGetRandomShopData(RandomShops::Common);
  reqToGetRandomShopData(RandomShops::Talismans);
  reqShopData(opening(open));
}

void ShopCom::openComShopUI(int shop) {
  if (shop == LEAGUE) {
    // Ends before anything is requested.
    if (!Game->playerDB->isInLeague()) return Game->tipMsg(stringCfgCom.content("league_shop_tips"));
    Game->leagueCom->reqLeagueData();  // some goods are for higher leagues
  }
  if (shop == DEVILTOWN) Game->dvTownCom->c2sGetDupData();
  if (shop == BOW) askForArenas();
  // Here 0 stands for LEAGUE, while in openShopUI it stands for COMMON_SHOP.
  reqShopData(opening([shop] {
    std::make_shared<ShopUI>("ComShopUI", "ui/shop/comShopUI.csb", shop == 0 ? int{LEAGUE} : shop)
        ->addToScene();
  }));
}
