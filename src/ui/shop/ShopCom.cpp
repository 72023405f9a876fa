#include "ui/shop/ShopCom.h"

#include "GameClass.h"

static const GameModule gameModule("ui.shop.ShopCom", &GameClass::shopCom);
