#pragma once

#include <string>

#include "Module.h"
#include "NotBuilt.h"
#include "types/Triple.h"

/// The main and the hard dungeons.
class DungeonCom : public Module {
 public:
  void reqGetDungeonData() { NOT_BUILT(); }
  void c2sGetHardDupInfo() { NOT_BUILT(); }
  void c2sGetRewardData() { NOT_BUILT(); }

  enum Kind { Main = 1, Hard = 2 };
  void openDungeonView(Kind /*kind*/ = Main, int /*stage*/ = 0) { NOT_BUILT(); }
  void openPowerManualView(int /*page*/ = 0) { NOT_BUILT(); }

  /// The furthest stage that the player has passed, 0 for none.
  int getMaxPassDupId() const;
  /// The last stage of the main dungeon that the player has beaten; 1 before the server has told.
  int getBeatId() const { NOT_BUILT(1); }
  /// Whether the player has passed a stage of the hard dungeon.
  bool isPassHardDup(int /*stage*/) const { NOT_BUILT({}); }
  /// The stage that has just been won, whose map reacts once the battle is left; -1 for none.
  void setDupIdFinishClose(int /*stage*/) { NOT_BUILT(); }

  // --- challenges of a stage that is passed only so often a day ---
  bool bCanWipeOut(int /*stage*/) const { NOT_BUILT({}); }
  int getRemainTimes(int /*stage*/) const { NOT_BUILT({}); }
  int getTotalTimes() const { NOT_BUILT({}); }
  int getCmRemainTimes(int /*stage*/) const { NOT_BUILT({}); }
  int getRemainBuyTimes(int /*stage*/) const { NOT_BUILT({}); }
  std::string getAddTimesTips(int /*stage*/) const { NOT_BUILT({}); }
  void c2sCmAddTimes(int /*stage*/) { NOT_BUILT(); }
  /// Sweeps it until the player has what he wants.
  void openWipeOutView(int /*stage*/, const Triple& /*wanted*/ = {}) { NOT_BUILT(); }

  void openStrategyView(int /*kind*/, int /*stage*/) { NOT_BUILT(); }
  bool isPassDup(int stage) const { return stage <= getMaxPassDupId(); }
};
