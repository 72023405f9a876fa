#pragma once

#include <string>

#include "NotBuilt.h"
#include "engine/core/Handler.h"

/// What the two-button tip asks. Empty texts give the defaults. A button's action runs before the tip closes.
struct ComTip {
  std::string sTip;
  std::string sBtnName1;
  std::string sBtnName2;
  engine::Callback fCallBack1;
  engine::Callback fCallBack2;
  bool boBtn1NotVisible = false;
  bool boBtn2NotVisible = false;
  int fontSize = 0;         // 0: the layout's
  double delay = 0;         // seconds until the tip closes by itself; 0: never
  bool blankClose = false;  // a tap beside the tip closes it
  /// The flow waits for the answer: only the buttons close the tip, and no other tip replaces it.
  bool mustAnswer = false;
};

/// "cancel" and "ok" unless the tip names its buttons; z defaults to `UIZorder::MsgTips`.
inline void showComTip(const ComTip& /*tip*/, int /*z*/ = 1024) { NOT_BUILT(); }
/// "ensure" and "cancel" unless the tip names its buttons. Without an action and a name the second is hidden.
inline void showConfirmTip(const ComTip& /*tip*/, int /*z*/ = 1024) { NOT_BUILT(); }
