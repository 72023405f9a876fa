#pragma once

namespace server {

class Player;

/// Whether he has something to wear, a key of `RoleResConfig`.
bool hasLook(Player& player, int exterior);

}  // namespace server
