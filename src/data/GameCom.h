#pragma once

#include <string>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Handler.h"
#include "types/Triple.h"

/// What a modal dialog shows and does. A button exists only when it has an action; the action runs after the
/// dialog has closed.
struct ModalDialog {
  std::string title;
  std::string content;
  engine::Callback callback1;  // the refusing button
  engine::Callback callback2;  // the confirming button
  std::string checkTxt;        // beside the box "don't remind me again today"
  /// The box counts with either button, not only with the confirming one.
  bool bRecordall = false;
};

/// Dialogs, the loading wait and common pop-ups.
class GameCom : public Module {
 public:
  /// With the box, "true" is kept under the key once the player confirms with the box ticked.
  void showModalDialog(const ModalDialog& /*dialog*/, bool /*showBox*/ = false,
                       const std::string& /*key*/ = {}) {
    NOT_BUILT();
  }
  /// Reference-counted; the view blocks touches and goes by itself after 5 s. Answers whether it shows: only
  /// then does it need a `closeLoadingView`.
  bool openLoadingView() { NOT_BUILT(false); }
  void closeLoadingView() { NOT_BUILT(); }
  void setCanShowLoading(bool /*can*/) { NOT_BUILT(); }
  /// Shows what the player has gained.
  void openGetGoodsView(const std::vector<Triple>& /*gains*/) { NOT_BUILT(); }
  /// Presents a system that has opened.
  void openFuncOpen(int /*system*/) { NOT_BUILT(); }
  void openErrorView(const std::string& /*text*/) { NOT_BUILT(); }
};
