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

  bool operator==(const PlayerBrief&) const = default;
};

/// Shows a player with his head, and his name in the colour of his rank. `ui/common/playerLine.xml` is its
/// look.
void showPlayerLine(engine::Widget& line, const PlayerBrief& player);
