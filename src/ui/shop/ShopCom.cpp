#include "ui/shop/ShopCom.h"

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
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
