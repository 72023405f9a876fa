#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Node.h"

/// The root of a scene, parent of all its screens.
class SceneView : public engine::Node {
 public:
  /// Makes the scene that is registered under the id, a SCENCE_ID. Throws when there is none; the scene
  /// before stays.
  static std::shared_ptr<SceneView> create(int scene);

  /// Puts the view into an engine scene, which takes the place of the running one.
  virtual void showWithScene();

 protected:
  SceneView();
  /// Runs while `Game` still reports the scene before.
  virtual void onCreate() {}
  /// Makes the view and its scene the current ones, also when a scene above has gone.
  void onEnter() override;

 private:
  int gameIdx_ = 0;
};

/// One line beside a scene's class registers it:
/// `static const ScenePackage scenePackage(SCENCE_ID::LOGO, [] { return std::make_shared<LogoView>(); });`
class ScenePackage {
 public:
  using Make = std::function<std::shared_ptr<SceneView>()>;
  ScenePackage(int scene, Make make);
};
