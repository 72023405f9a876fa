#pragma once

#include <functional>

/// What to look for around the player's castle, by the types of `WorldSearchConfig`.
struct SampleTarget {
  int unit = 0;  // an `SLG_UNIT_TYPE`; castles are found whatever their level
  int subType = 0;
  int level = 1;
};

/// For whoever works on the panels of targets: has the server tell what lies there, as the map does, and
/// hands the tile over. Nothing happens when there is none.
void findSampleTarget(const SampleTarget& sought, const std::function<void(int pos)>& open);
