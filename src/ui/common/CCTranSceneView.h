#pragma once

#include <functional>

#include "ui/common/UIer.h"

class Actor;

/// Clouds that close over the screen while large screens change, and open again once the new one is ready.
class CCTranSceneView : public UIer {
 public:
  struct Steps {
    engine::Callback onClosed;                // the clouds have closed
    engine::Handler<bool()> checkReady = {};  // whether they may open; at once without it
    engine::Callback onDone = {};             // the view has gone
  };
  explicit CCTranSceneView(Steps steps);

 private:
  void onTouchEnded(const engine::Touch&) override {}
  void onCloudClose();
  void waitToOpen(double dt);
  void doCloudeOpen();

  Steps steps_;
  std::shared_ptr<Actor> cloud_;
  double waited_ = 0;
  engine::Timer wait_;
};
