#pragma once

#include <cstdint>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Geometry.h"
#include "types/Triple.h"

/// A companion.
struct AttendantData {
  int breach = 0;
  int star = 0;
  int skin_id = 0;  // what it wears
};

/// The companions that the player has.
class AttendantDB : public Module {
 public:
  /// Sums over all companions.
  int calAttTotalLevel() const { NOT_BUILT({}); }
  int calAttTotalStar() const { NOT_BUILT({}); }
  /// How many have this breakthrough or level, or a higher one.
  int calAttBreakCount(int /*breach*/) const { NOT_BUILT({}); }
  int calAttLevelCount(int /*level*/) const { NOT_BUILT({}); }

  bool isHaveAttendant(std::int64_t /*companion*/) const { NOT_BUILT({}); }
  /// As the tables have the companion, when the player doesn't.
  AttendantData getAttendantDataByTid(int /*companion*/) const { NOT_BUILT({}); }
  /// The quality that a breakthrough gives to a companion.
  static int getAttendantQuality(int companion, int breach);
  static engine::Color getAttendantNameColor(int quality = 1);
  /// What the breakthrough after this one costs.
  std::vector<Triple> getBreachComsume(int /*companion*/, int /*breach*/) const { NOT_BUILT({}); }
};
