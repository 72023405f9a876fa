#pragma once

#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "support/LocalServer.h"
#include "support/TestGame.h"

/// A player who has logged in to the local server, with all tables and modules.
class PlayTest : public testing::Test, public engine::Object {
 protected:
  PlayTest();

  void play(double seconds = 0.1) { game_.engine.play(seconds, 0.05); }
  /// Logs in anew, as somebody who has no role yet.
  void becomeNewcomer();
  /// He knows all tales, so that none opens above the test's screens.
  void skipTales();
  /// Keeps what comes with an event from here on.
  std::shared_ptr<std::vector<engine::Value>> listen(std::string_view event);

  TestGame game_;
  LocalServer server_{game_};
};
