#include "ui/shop/ShopCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"

static const GameModule gameModule("ui.shop.ShopCom", &GameClass::shopCom);
static const SystemEntry systems[] = {
    {E_SYSTEM_TYPE::SHOP, {.open = [](int page) { Game->shopCom->openShopUI(page); }}},
    {E_SYSTEM_TYPE::COM_SHOP, {.open = [](int page) { Game->shopCom->openComShopUI(page); }}},
    {E_SYSTEM_TYPE::BOW_SHOP, {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::BOW); }}},
    {E_SYSTEM_TYPE::RANDOM_SHOP_COMMON,
     {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
    {E_SYSTEM_TYPE::RANDOM_SHOP_TAL,
     {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM_TAL); }}},
    {E_SYSTEM_TYPE::LUNDAO_SHOP, {.open = [](int) { Game->shopCom->openShopUI(E_SHOP_TYPE::LUNDAO); }}},
};
