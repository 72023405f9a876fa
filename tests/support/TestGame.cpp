#include "support/TestGame.h"

#include "Settings.h"
#include "engine/system/Files.h"
#include "lib/protocol/Protocol.h"

TestGame::TestGame() {
  settings() = {};
  settings().load(engine::files().getFullPath("settings.json"));
  protocol.load(engine::files());
  game.init();
}
