/*
 * Takes the player from a tap on goods to the server's answer. A tap passes the checks for VIP
 * level, buying rules, sale time and limit, each with its own message, and then leads to the batch
 * screen or to a question, whose consent sends the request. Goods are read from ShopDB afresh at
 * each step, because counts and prices may change while a question is open. Random goods take a
 * separate path: they are compared with the current list and bought by their place.
 */
#include "ui/shop/ShopCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "data/TapRequest.h"
#include "engine/core/Format.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/ShopLimit.h"
#include "types/SystemFuncType.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/BuyRules.h"
#include "ui/shop/ShopDB.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/tool/ToolDB.h"

static const GameModule shopComModule("ui.shop.ShopCom", &GameClass::shopCom);

// SHOP and COM_SHOP pass on the page they are given. The others ignore it and open the shop screen
// at one fixed shop.
static const SystemEntry shopComSystems[] = {
    {E_SYSTEM_TYPE::SHOP,
     {.open = [](int page) { Game->shopCom->openShopUI(page); },
      .waiting = [] { return Game->shopDB->getCheckRandomRed() ? 1 : 0; }}},
    {E_SYSTEM_TYPE::COM_SHOP, {.open = [](int page) { Game->shopCom->openComShopUI(page); }}},
    {E_SYSTEM_TYPE::BOW_SHOP, {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::BOW); }}},
    {E_SYSTEM_TYPE::RANDOM_SHOP_COMMON,
     {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
    {E_SYSTEM_TYPE::RANDOM_SHOP_TAL,
     {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM_TAL); }}},
    {E_SYSTEM_TYPE::LUNDAO_SHOP, {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::LUNDAO); }}},
};

namespace {

/// Only its place tells the server what is bought there: new goods may have come since he was asked, or be on
/// their way.
bool isStillThere(const RandomShopGoodsData& goods, int kind) {
  // The comparison covers every field, so goods whose price or state has changed at the same place
  // count as gone too. While a random_shop request is open the list may be about to change, so
  // nothing counts as there.
  return !TapRequest::isUnanswered(Cmd::random_shop) &&
         std::ranges::count(Game->shopDB->random().getRandomShopList(kind), goods) > 0;
}

/// A higher VIP level may allow more; otherwise there is only waiting.
void tellSoldOut(const ShopConfigRow& goods) {
  if (goods.vip_add_times.empty()) {
    // Only the two daily limits promise that the goods come back; other limits get the text for a
    // purchase that is used up for good.
    const bool comesBack = goods.reset_type == E_SHOP_LIMIT_TYPE::PERSONAL_DAILY ||
                           goods.reset_type == E_SHOP_LIMIT_TYPE::SERVER_DAILY;
    return Game->tipMsg(stringCfgCom.content(comesBack ? "shop_can_not_buy" : "shop_forever_buy_limit_tips"));
  }
  std::vector<GameCom::VipCount> ladder;
  for (const auto& [level, more] : goods.vip_add_times) ladder.push_back({level, more});
  Game->tinyCom->showVipBuyTimesTips(ladder);
}

}  // namespace

ShopCom::ShopCom() {
  // A reply to random_shop goes to ShopDB as well as to the callback of the request.
  commands({{Cmd::random_shop, {applyTo(&GameClass::shopDB), callback()}}});
  pushes({{Cmd::shop_goods, {applyTo(&GameClass::shopDB)}}});
}

// Gives at most one message, and the end of the sale comes before the limit. Unknown goods and
// goods without a price return false with no message: the former have no row, the latter are
// neither off sale nor sold out.
bool ShopCom::checkIsLeft(int id) {
  const ShopGoodsData goods = Game->shopDB->getShopItemDataById(id);
  const bool isOnSale = goods.isOnSale(TimeUtil->getCurTimeStamp());
  if (!isOnSale) {
    Game->tipMsg(stringCfgCom.content("shop_sale_over"));
  } else if (goods.row && !goods.isCanBuy) {
    tellSoldOut(*goods.row);
  }
  return isOnSale && goods.isCanBuy && !goods.discount_price.empty();
}

void ShopCom::reqToBuyShopItem(int goods, int count, Done done) {
  const auto* row = ShopConfig.find(goods);
  // The row is needed for the page that the request carries. The check is repeated here since time
  // may have passed between the tap and the consent.
  if (!row || !checkIsLeft(goods)) return;
  request(Cmd::shop_buy, {row->page, goods, count}, std::move(done));
}

void ShopCom::reqToBuyRandomShopItem(const RandomShopGoodsData& goods, int kind) {
  if (!isStillThere(goods, kind)) return Game->tipMsg(stringCfgCom.content("question_changed"));
  // Both must hold: the row demands an owner and the item really is a chip. Other goods skip the
  // talisman check.
  const bool isChip = goods.needsOwner && Game->toolDB->checkIsTalismanChip(goods.tool_tid);
  if (isChip && !Game->talismanDB->existTidTalisman(ToolDB::getTalismanIdByChipId(goods.tool_tid))) {
    return Game->tipMsg("获得法宝后才能购买对应的碎片");
  }
  const int page = kind == RandomShops::Common ? E_SHOP_TYPE::RANDOM : E_SHOP_TYPE::RANDOM_TAL;
  // The server is told the place, not the id, which is why the check above matters. Once the
  // purchase is accepted, the list is asked for again, as it still holds the goods as they were
  // before.
  request(Cmd::shop_buy, {page, goods.pos}, accepted([this, kind] { reqToGetRandomShopData(kind); }));
}

void ShopCom::reqRandomShopSelect(const std::vector<int>& wishes, int kind, const engine::Callback& done) {
  // Copies of the wishes travel with the callback, since the caller's list may be gone when the
  // answer comes. They reach ShopDB only on success, so after a refusal it still has the old ones.
  const auto keep = [wishes, kind, done] {
    Game->shopDB->random().setRandomShopSelectList(kind, wishes);
    done();
  };
  request(Cmd::random_shop_wish, {kind, wishes.size(), engine::Value::List(wishes.begin(), wishes.end())},
          accepted(keep));
}

// --- buying ---

void ShopCom::askToBuy(const engine::Object* owner, const std::function<Triple()>& cost,
                       const std::function<void()>& buy) {
  // The cost is a function and not a value, so text, check and payment each work out the price
  // when they run. A price that rises with purchases is therefore not frozen at the first
  // question.
  const auto text = [cost] {
    const AttrData price = Game->attrCom->getAttrData(cost());
    return stringCfgCom.contentfmt("shop_buy_item_tips", price.name, price.num);
  };
  ask(owner, {.check = [cost] { return Game->checkEnoughAndTips({cost()}); },
              .text = text,
              .cost = [cost] { return std::vector<Triple>{cost()}; },
              .send = buy,
              .command = Cmd::shop_buy,
              .silencedAs = "1"});
}

void ShopCom::onBtnBuyClicked(int id) {
  const ShopGoodsData goods = Game->shopDB->getShopItemDataById(id);
  // Turning away goods without a price here also lets the question below take the front of the
  // price list.
  if (!goods.row || goods.discount_price.empty()) return;
  if (Game->playerDB->getVip() < goods.row->vip_lv) {
    return Game->rcgCom->showRcgTips(stringCfgCom.contentfmt("vip_prvge_buy1", goods.row->vip_lv),
                                     stringCfgCom.content("vip_prvge_buy2"));
  }
  if (const std::string tip = checkShopCanBuy(goods).tip; !tip.empty()) return Game->tipMsg(tip);
  if (!checkIsLeft(id)) return;
  // With a limit of 5 and 4 purchases made, 5 - 4 = 1 is left and there is nothing to choose, so
  // the plain question is enough. A reset_type of 0 means no limit, so the difference says nothing
  // and batch buying stays open.
  const bool isOne = goods.row->reset_type != 0 && goods.max_value - goods.cur_value <= 1;
  if (goods.row->batch_buy == 1 && !isOne) return openBatchBuyUI(id);
  askToBuy(
      this, [id] { return Game->shopDB->getShopItemDataById(id).discount_price.front(); },
      [this, id] { reqToBuyShopItem(id); });
}

void ShopCom::openBuyModelView(int goods, int count,
                               const engine::Handler<std::string(const ShopOffer&)>& question,
                               const Done& done) {
  // Looks the goods up anew on each call, so price and remaining purchases are current whenever
  // the text is built. With a limit of 5 and 2 purchases made, the offer says that 3 are left.
  const auto item = [goods] { return Game->shopDB->getShopItemDataById(goods); };
  const auto text = [=] {
    const ShopGoodsData now = item();
    const Triple& price = now.discount_price.front();
    const std::string priceText = engine::formatText("%d%s", price.amount, Game->attrCom->getName(price));
    return question(
        {priceText, count, Game->playerDB->getVip(), now.max_value - now.cur_value, now.max_value});
  };
  // The check explains a refusal to the player itself. The same count appears in the question and
  // in the request, so he gets what he was asked about.
  ask(this, {.check = [goods] { return checkIsLeft(goods); },
             .text = text,
             .cost = [=] { return std::vector<Triple>{item().discount_price.front()}; },
             .send = [=, this] { reqToBuyShopItem(goods, count, done); },
             .command = Cmd::shop_buy});
}
