#pragma once

#include "plateform/SceneView.h"

/// The home view with the HUD, and whatever opens above them.
class MainView : public SceneView {
 public:
  /// Whether the hall is shown.
  bool isInHallui() const { return isInHall_; }
  void setIsInHallui(bool isInHall) { isInHall_ = isInHall; }

 protected:
  void onCreate() override;

 private:
  bool isInHall_ = false;
};
