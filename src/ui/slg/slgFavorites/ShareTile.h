#pragma once

/// Shows the player's league a place of the world map.
void shareTile(int pos);
