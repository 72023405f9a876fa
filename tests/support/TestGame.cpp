/*
 * Loads the protocol before the game starts, and gives the game a plain node in a fresh running
 * scene as the root for screens.
 */
#include "support/TestGame.h"

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "lib/protocol/Protocol.h"

TestGame::TestGame() {
  protocol.load(engine::files());
  game.init();
}

engine::Node& TestGame::enterScene() {
  const auto scene = std::make_shared<engine::Scene>();
  const auto view = std::make_shared<engine::Node>();
  scene->addChild(view);
  engine::director().replaceScene(scene);
  Game->setNowScenceObj(view.get());
  return *view;
}
