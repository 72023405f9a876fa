#pragma once

namespace server {

class Player;

/// Whether a page of the shops has goods that are drawn for each player.
bool isRandomShop(int page);
/// Sells what was drawn for that place; gives a result code.
int buyRandomGoods(Player& player, int page, int place);

}  // namespace server
