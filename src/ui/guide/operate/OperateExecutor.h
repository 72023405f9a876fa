#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Leads the player through operations, one step after another.
class OperateExecutor : public Module {
 public:
  void c2sGetGuideData() { NOT_BUILT(); }

  bool hasCompleted(int /*guide*/) const { NOT_BUILT({}); }
  /// Whether guides may show.
  void setGuideEnabled(bool /*enabled*/) { NOT_BUILT(); }
  // --- for whoever works on guides ---
  /// Starts the step, also when the player has been through it.
  void forceStartGuide(int /*step*/) { NOT_BUILT(); }
  /// Lets only this step show; 0 lets the guides go on.
  void setDebugGuideId(int /*step*/) { NOT_BUILT(); }
  // --- battles ask whether a guide starts now, and wait until it calls `goOn` ---
  /// The companions stand ready.
  bool onAttAtk(const engine::Callback& /*goOn*/, bool /*hasTalisman*/) { NOT_BUILT({}); }
  /// The player's talisman is about to strike.
  bool onFuryMax(const engine::Callback& /*goOn*/) { NOT_BUILT({}); }
  /// The step that shows now; 0 for none.
  int getCurGuideId() const { NOT_BUILT(0); }
  /// Looks for the current step's widget again at the next update.
  void requestUpdate() { NOT_BUILT(); }
};
