#pragma once

#include <cstdint>
#include <string>

namespace engine {
class Widget;
}

/// What everybody may know of a player.
struct PlayerBrief {
  std::int64_t id = 0;
  std::string name;
  int dh = 0;  // his rank
  int avatar = 0;
  int pendant = 0;
  int title = 0;
  int vip = 0;

  bool operator==(const PlayerBrief&) const = default;
};

/// The player himself.
PlayerBrief ownBrief();

/// Shows a player with his head, and his name in the colour of his rank. `ui/common/playerLine.xml` is its
/// look; a "txtVip" shows his VIP level.
void showPlayerLine(engine::Widget& line, const PlayerBrief& player);
/// The same, and a tap on the head opens the player.
void showPlayerWithCard(engine::Widget& line, const PlayerBrief& player);
/// The card of another player, or the looks of the player himself.
void openPlayer(std::int64_t id);
