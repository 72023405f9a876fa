#pragma once

#include <gtest/gtest.h>

#include "data/StringCfgCom.h"
#include "support/OnScreen.h"
#include "support/TestGame.h"

/// An empty scene for screens, with all modules but without a server.
class UiTest : public testing::Test, public engine::Object, public OnScreen {
 protected:
  UiTest() {
    stringCfgCom.load();
    game_.enterScene();
    Game->initGameModule();
  }

  void play(double seconds) { game_.engine.play(seconds, 0.05); }

  TestGame game_;
};
