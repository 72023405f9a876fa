#pragma once

namespace server {

class Player;

// What players wear: portraits, frames, titles and figures, by their keys in `RoleResConfig`.

bool hasLook(Player& player, int look);
/// From now on it is his for good, though he had it only for a time.
void giveLook(Player& player, int look);
/// Who wears it goes back to what everybody has.
void takeLook(Player& player, int look);

}  // namespace server
