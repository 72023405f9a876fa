#pragma once

#include <memory>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/ActionManager.h"

namespace engine {

class Node;
class Renderer;
class Scene;

/// Holds the stack of scenes, of which the top one runs.
class Director {
 public:
  Director();
  ~Director();

  /// The running scene leaves with all its exit steps before the new one enters.
  void replaceScene(std::shared_ptr<Scene> scene);
  /// The scene below keeps its objects and rests until it enters again.
  void pushScene(std::shared_ptr<Scene> scene);
  void popScene();
  /// The running scene leaves, and all scenes go.
  void end();
  /// The scene that is on the screen, or null.
  std::shared_ptr<Scene> getRunningScene() const;

  /// The part of the design space that the screen shows; scenes are made in this size.
  Size getVisibleSize() const { return visibleSize_; }
  void setVisibleSize(Size size) { visibleSize_ = size; }

  /// Speeds up or slows down actions, delays and animations, never the network's timers.
  void setTimeScale(double scale) { timeScale_ = scale; }
  double getTimeScale() const { return timeScale_; }
  ActionManager& actions() { return actions_; }

  /// The next frame is drawn even if nothing has changed.
  void redraw();
  /// Draws the running scene; answers false when nothing has changed since the last time.
  bool draw(Renderer& renderer);

  /// What left its parent lives on until then, so that it may leave inside one of its own calls.
  void keepUntilFrameEnd(std::shared_ptr<Node> node);
  void endFrame();

 private:
  void leave();
  void enter();

  std::vector<std::shared_ptr<Scene>> scenes_;
  std::vector<std::shared_ptr<Node>> leaving_;
  ActionManager actions_;
  Size visibleSize_{640, 1136};
  double timeScale_ = 1;
};

}  // namespace engine
