/*
 * Makes scenes by their id and tells `Game` which one is current. create() makes the new view
 * current before onCreate() runs, and puts the former one back if that throws; the scene's index
 * follows only in onEnter().
 */
#include "plateform/SceneView.h"

#include <map>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace {

// A static inside the function exists at its first use, even when a ScenePackage in another file
// is constructed before this file's own statics.
std::map<int, ScenePackage::Make>& packages() {
  static std::map<int, ScenePackage::Make> registered;
  return registered;
}

}  // namespace

ScenePackage::ScenePackage(int scene, Make make) { packages().emplace(scene, std::move(make)); }

std::shared_ptr<SceneView> SceneView::create(int scene) {
  const auto package = packages().find(scene);
  if (package == packages().end()) throw engine::Error("there is no scene " + std::to_string(scene));
  auto view = package->second();
  view->gameIdx_ = scene;
  engine::Node* const before = Game->getNowScenceObj();
  Game->setNowScenceObj(view.get());
  try {
    view->onCreate();
  } catch (...) {
    Game->setNowScenceObj(before);
    throw;
  }
  return view;
}

SceneView::SceneView() { setContentSize(engine::director().getVisibleSize()); }

void SceneView::showWithScene() {
  const auto scene = std::make_shared<engine::Scene>();
  scene->addChild(shared_from_this());
  engine::director().replaceScene(scene);
}

void SceneView::onEnter() {
  Game->setNowScenceObj(this);
  Game->setScenceIdx(gameIdx_);
}
