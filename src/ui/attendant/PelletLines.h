#pragma once

#include "types/AttendantData.h"

namespace engine {
class Widget;
}

/// The figure that joins the holes of a pellet page, in the colours of their pellets. Once the page has a
/// quality, its middle burns in that colour. Its layout has, beside the "panCentre" with its place "panFire":
///
///     panBgLine1 to 5    from each hole to the next one
///     panCenLine1 to 5   from each hole to the middle
class PelletLines {
 public:
  explicit PelletLines(engine::Widget& panel) : panel_(panel) {}

  /// While the player looks on, each line that changes runs to where it leads.
  void show(const AttendantData& companion, int page, bool runs);
  /// The page has a new quality: its middle bursts into light.
  void burst(int quality);

 private:
  engine::Widget& panel_;
};
