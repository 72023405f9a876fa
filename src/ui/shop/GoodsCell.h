#pragma once

namespace engine {
class Widget;
}
struct RandomShopGoodsData;
struct ShopGoodsData;

/// Shows goods with their price, their limit and what the player lacks in a copy of `ui/shop/goods.xml`. Its
/// button leads to the purchase; guides know it by the goods' id.
void decorateShopItem(engine::Widget& cell, const ShopGoodsData& goods);
/// How long the goods are still for sale. For the screen's `onSecondEvent`.
void showSaleTime(engine::Widget& cell, const ShopGoodsData& goods);

/// The same for what a random shop has drawn, in `ui/shop/randomGoods.xml`.
void showRandomGoods(engine::Widget& cell, const RandomShopGoodsData& goods, int kind);
