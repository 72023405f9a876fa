#include "support/TestGame.h"

#include "Settings.h"
#include "engine/system/Files.h"

TestGame::TestGame() {
  settings() = {};
  settings().load(engine::files().getFullPath("settings.json"));
  Game = &game;
  TimeUtil = &time_;
  game.initFrameModule();
}

TestGame::~TestGame() {
  Game = nullptr;
  TimeUtil = nullptr;
}
