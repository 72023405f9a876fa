#pragma once

namespace engine {
class Value;
}

namespace server {

class GameServer;
class Player;
struct Lineup;

/// Those whom other members of the player's league lend him join his lineup for one fight, each at its
/// position, and he pays for them. `assists` are records {att_id, player_id, pos}. Gives 0, or why they don't
/// come as a result code.
int callAssists(GameServer& server, Player& player, const engine::Value& assists, Lineup& lineup);

}  // namespace server
