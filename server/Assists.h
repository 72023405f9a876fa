#pragma once

#include "types/DeployType.h"

namespace engine {
class Value;
}

namespace server {

class GameServer;
class Player;
struct Lineup;

/// Those whom other members of the player's league lend him join his lineup for one fight, each at its
/// position, and he pays for them. `assists` are records {att_id, player_id, pos}, and the lineup is that
/// which he has stored for a kind of battle. Gives 0, or why they don't come as a result code.
int callAssists(GameServer& server, Player& player, const engine::Value& assists, Lineup& lineup,
                int kind = E_DEPLOY_TYPE::ATTENDANT);

}  // namespace server
