// How `Game` goes from scene to scene.

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/Node.h"
#include "plateform/SceneView.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/update/GameEntryUI.h"

void GameClass::openGameWithIdx(int scene) {
  engine::printInfo("===GameClass openGameWithIdx idx is: %d", scene);
  dispatchCustomEvent(GlobalEvent::CHANGE_SCENE_EVENT);  // first, for it ends all effects that run
  SceneView::create(scene)->showWithScene();
}

void GameClass::gameStart(bool afterReload) {
  engine::printRelease("StartGame : Show LOGO Scene >>>");
  openGameWithIdx(afterReload ? SCENCE_ID::LOGIN : SCENCE_ID::LOGO);
}

void GameClass::openUpdate() { openGameEntry(); }

void GameClass::setNowScenceObj(engine::Node* view) {
  // Held weakly: this doesn't keep the scene's view alive.
  nowScenceObj_ = view;
  // The former scene's listener goes first, or one key would reach `onSceneKey` twice.
  engine::events().remove(sceneKeys_);
  // Without a view the id stays 0, so the next call doesn't remove an old id again.
  sceneKeys_ = 0;
  if (!view) return;
  // Bound to the view, apart from the listener in `init` that serves all scenes.
  sceneKeys_ =
      engine::events().listen(engine::EngineEvent::kKeyReleased,
                              {this, [this](const engine::Value& key) { onSceneKey(key.toText()); }}, *view);
}
