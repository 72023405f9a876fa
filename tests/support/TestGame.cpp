#include "support/TestGame.h"

#include "Settings.h"
#include "engine/system/Files.h"

TestGame::TestGame() {
  settings() = {};
  settings().load(engine::files().getFullPath("settings.json"));
  game.init();
}
