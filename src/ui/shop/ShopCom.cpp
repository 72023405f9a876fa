#include "ui/shop/ShopCom.h"

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/core/Format.h"
#include "types/SystemFuncType.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopDB.h"

static const GameModule gameModule("ui.shop.ShopCom", &GameClass::shopCom);

static bool hasNewGoods() {
  return Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::RANDOM_SHOP_COMMON) &&
         Game->shopDB->getCheckRandomRed();
}

static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::SHOP,
     {.open = [](int page) { Game->shopCom->openShopUI(page); },
      .waiting = [] { return hasNewGoods() ? 1 : 0; }}},
    {E_SYSTEM_TYPE::COM_SHOP, {.open = [](int page) { Game->shopCom->openComShopUI(page); }}},
    {E_SYSTEM_TYPE::BOW_SHOP, {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::BOW); }}},
    {E_SYSTEM_TYPE::RANDOM_SHOP_COMMON,
     {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
    {E_SYSTEM_TYPE::RANDOM_SHOP_TAL,
     {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM_TAL); }}},
    {E_SYSTEM_TYPE::LUNDAO_SHOP, {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::LUNDAO); }}},
};

namespace {

/// A higher VIP level may allow more; otherwise there is only waiting.
void tellSoldOut(const ShopConfigRow& goods) {
  if (goods.vip_add_times.empty()) return Game->tipMsg(stringCfgCom.content("buy_tips2"));
  std::vector<GameCom::VipCount> ladder;
  for (const auto& [level, more] : goods.vip_add_times) ladder.push_back({level, more});
  Game->tinyCom->showVipBuyTimesTips(ladder);
}

}  // namespace

ShopCom::ShopCom() { pushes({{14001, {applyTo(&GameClass::shopDB)}}}); }

void ShopCom::reqToBuyShopItem(int goods, int count, Done done) {
  const auto* row = ShopConfig.find(goods);
  if (!row) return;
  if (!Game->shopDB->getShopItemDataById(goods).isCanBuy) return tellSoldOut(*row);
  request(kBuy, {row->page, goods, count}, std::move(done));
}

void ShopCom::openBuyModelView(int goods, int count,
                               const engine::Handler<std::string(const ShopOffer&)>& question,
                               const Done& done) {
  const auto* row = ShopConfig.find(goods);
  if (!row) return;
  const auto item = [goods] { return Game->shopDB->getShopItemDataById(goods); };
  const auto isForSale = [=] {
    const ShopItemData now = item();
    if (now.cur_value < now.max_value && !now.discount_price.empty()) return true;
    tellSoldOut(*row);
    return false;
  };
  const auto text = [=] {
    const ShopItemData now = item();
    const Triple& price = now.discount_price.front();
    const std::string priceText = engine::formatText("%d%s", price.amount, Game->attrCom->getName(price));
    return question(
        {priceText, count, Game->playerDB->getVip(), now.max_value - now.cur_value, now.max_value});
  };
  ask(this, {.check = isForSale,
             .text = text,
             .cost = [=] { return std::vector<Triple>{item().discount_price.front()}; },
             .send = [=, this] { reqToBuyShopItem(goods, count, done); },
             .command = kBuy});
}
