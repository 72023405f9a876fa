#pragma once

#include "GameClass.h"
#include "lib/TimeEx.h"
#include "support/TestEngine.h"

/// `Game` with its frame modules in a stepped engine.
class TestGame {
 public:
  TestGame();

  TestEngine engine;
  GameClass game;
};
