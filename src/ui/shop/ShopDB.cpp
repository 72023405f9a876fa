#include "ui/shop/ShopDB.h"

#include "GameClass.h"

static const GameModule gameModule("ui.shop.ShopDB", &GameClass::shopDB);
