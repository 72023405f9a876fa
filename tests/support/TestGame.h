#pragma once

#include "GameClass.h"
#include "lib/NetCom.h"
#include "lib/TimeEx.h"
#include "support/TestEngine.h"

/// `Game` with its frame modules in a stepped engine. `netCom` rests until a test starts its schedule.
class TestGame {
 public:
  TestGame();

  /// Runs an empty scene, and answers with the root that its screens lie in.
  engine::Node& enterScene();

  TestEngine engine;
  NetCom net;
  GameClass game;
};
