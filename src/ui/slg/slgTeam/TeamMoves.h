#pragma once

#include <cstdint>

/// A place in the lineup of a team on the world map, both counted from 1.
struct TeamPlace {
  int team = 0;
  int position = 0;
};

// The player has dragged something from one team to another. The server decides; what comes of it is told by
// pushes. Teams that are on their way keep what they have.

/// Two companions of a team change places. In another team he takes the place of whoever stands there, or the
/// first free one.
void moveCompanion(int companion, const TeamPlace& from, const TeamPlace& to);
/// A talisman keeps to the slot of its kind.
void moveTalisman(std::int64_t talisman, int from, int to);
