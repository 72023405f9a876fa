#include "ui/shop/ShopCom.h"

#include "GameClass.h"

static const GameModule entry("ui.shop.ShopCom", &GameClass::shopCom);
