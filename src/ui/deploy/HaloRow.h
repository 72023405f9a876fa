#pragma once

#include <optional>

#include "ui/deploy/DeployDB.h"

namespace engine {
class Widget;
}

/// The resonance of each race in a row of icons, "imgHalo_0" and so on. A tap tells what it does. One that
/// is reached, or grows, before the player's eyes shines up.
class HaloRow {
 public:
  explicit HaloRow(engine::Widget& row) : row_(row) {}

  /// Gives the race that shines, -1 for none.
  int show(const RaceCounts& counts, const DeployParams& params = {});

 private:
  engine::Widget& row_;
  std::optional<RaceCounts> shown_;
};
