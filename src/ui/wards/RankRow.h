#pragma once

#include <vector>

namespace engine {
class Widget;
}

/// A row of the list of those who can be recruited by rank: the title of a gradation, a rank below it, or
/// companions of that rank.
struct RankRow {
  int gradation = 0;
  int dh = 0;                        // 0 for the title
  std::vector<int> companions = {};  // none for the rank itself

  bool operator==(const RankRow&) const = default;
};

std::vector<RankRow> listRankRows();
/// In its cell of `ui/wards/tavernUI.xml`.
void showRankRow(engine::Widget& cell, const RankRow& row);
