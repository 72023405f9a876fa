#pragma once

#include <functional>
#include <string>

#include "support/OnScreen.h"
#include "support/PlayTest.h"

/// A player in the home city who goes everywhere by taps alone, while much goes wrong.
class TapTest : public PlayTest, public OnScreen {
 protected:
  TapTest();

  /// Waits as long as a player would.
  void until(const std::function<bool()>& isThere, const char* what);
  void untilOpen(const char* screen);
  void clickOn(const char* screen, const char* path);
  void leave(const char* screen, const char* path);

  /// What he asks for is refused first, then lost, then cut off, and in the end he taps twice: then it is
  /// done by so many requests.
  void ask(int command, const std::function<void()>& tapOnce, const std::function<bool()>& isDone,
           std::size_t requests = 1);
};
