#pragma once

namespace server {

class GameServer;
class Player;

/// Whether a page of the shops has goods that are drawn for each player.
bool isRandomShop(int page);
/// Sells what was drawn for that place; gives a result code.
int buyRandomGoods(const GameServer& server, Player& player, int page, int place);

}  // namespace server
