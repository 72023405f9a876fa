#pragma once

#include "GameClass.h"
#include "lib/NetCom.h"
#include "lib/TimeEx.h"
#include "support/TestEngine.h"

/// `Game` with its frame modules in a stepped engine. `netCom` rests until a test starts its schedule.
class TestGame {
 public:
  TestGame();

  TestEngine engine;
  NetCom net;
  GameClass game;
};
