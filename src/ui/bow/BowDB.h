#pragma once

#include <cstdint>
#include <string>

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The arenas.
class BowDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  /// The score at the last daily grading, 0 for none.
  std::int64_t getLastRankScore() const { NOT_BUILT({}); }
  /// The ladder's grade that it gave.
  int getGrade() const { NOT_BUILT(0); }
  /// The player's place in the rank arena.
  int getBowSsMyRank() const { NOT_BUILT(0); }
  /// The fights that are left today, in all arenas.
  std::int64_t getBowTotalLeftTimes() const { NOT_BUILT({}); }
  /// Whether the lineup that defends the player has room for more; by an `E_SYSTEM_TYPE`.
  bool checkDeployTotalRed(int /*system*/) const { NOT_BUILT({}); }

  /// The kind of the ladder's season; 1 before the server has told.
  int getSeason() const { NOT_BUILT(1); }
  /// By how much the season raises a companion's attributes.
  double getAttendantFac(int companion) const;
  /// The opponent that was found on the ladder; nothing when there is none.
  engine::Value getMatchData() const { NOT_BUILT({}); }

  /// The player of the rank arena whose lineup was asked for last.
  engine::Value getBowSsOtherData() const { NOT_BUILT({}); }
  /// Whether somebody of that rank can be swept, and whether the player can do it; he is told why not.
  bool isBowssWipeOpen(int /*rank*/) const { NOT_BUILT({}); }
  bool checkCanUseWipe() const { NOT_BUILT({}); }
  // --- what the player calls out ---
  int getMySloganId() const { return sloganId_; }
  /// Words of his own, which need not be.
  const std::string& getMySloganContent() const { return sloganWords_; }

 private:
  int sloganId_ = 1;
  std::string sloganWords_;
};
