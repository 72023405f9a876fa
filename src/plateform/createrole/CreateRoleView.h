#pragma once

#include <memory>

#include "plateform/SceneView.h"

namespace engine {
class Video;
}

/// The intro, which leads a new player to the choice of a gender.
class CreateRoleView : public SceneView {
 public:
  CreateRoleView();
  ~CreateRoleView() override;

 protected:
  void onCreate() override;
  void onExit() override { removeVideo(); }

 private:
  void playVideo();
  void removeVideo();
  void onComplete();
  void onBackground();

  std::unique_ptr<engine::Video> video_;
  bool started_ = false;  // the flow after the intro has begun
};
