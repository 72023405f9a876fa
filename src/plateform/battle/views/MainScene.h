#pragma once

#include <deque>
#include <string>

#include "plateform/SceneView.h"

class BattleView;
class PictureSender;
class Spine;
namespace engine {
class Widget;
}

/// The scene of a battle. It lies above the one in which the player was, and that one returns at the end.
/// Clouds cover the way until all figures are there. A battle of which only the result counts goes without
/// them.
class MainScene : public SceneView {
 public:
  void showWithScene() override;

 protected:
  void onCreate() override;
  void onExit() override;

 private:
  void keepPicture();
  void addCloud();
  void prepare(double dt);
  bool loadNext();
  void createView();
  void begin();

  std::deque<std::string> wanted_;  // skeletons that aren't loaded yet
  std::deque<std::string> kept_;
  double waited_ = 0;
  engine::Timer preparation_;
  engine::Weak<engine::Node> before_;
  engine::Weak<PictureSender> sender_;
  engine::Weak<Spine> cloud_;
  engine::Weak<engine::Widget> tip_;
};
