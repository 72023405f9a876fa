#pragma once

namespace engine {
class Widget;
}
struct Triple;

/// What a shop, an `E_SHOP_TYPE`, takes besides gold.
const Triple& currencyOf(int shop);

/// Makes a copy of `ui/shop/shopWay.xml` tell how much the player has of what the shop takes. A tap opens the
/// shop.
void bindShopPurse(engine::Widget& purse, int shop);
