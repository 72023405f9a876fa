#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/system/Screen.h"
#include "support/ScriptedPhone.h"
#include "support/TemporaryFolder.h"

/// An engine without sound, and without a screen unless it is given one, whose time is stepped, always the
/// same way. What it keeps lies in a folder that goes with it, and the settings are as shipped.
class TestEngine {
 public:
  explicit TestEngine(std::unique_ptr<engine::Screen> screen = nullptr);
  ~TestEngine();
  TestEngine(const TestEngine&) = delete;
  TestEngine& operator=(const TestEngine&) = delete;

  /// Runs frames until so many seconds have passed. Each first finishes what is under way in sockets,
  /// lookups and `peers`; then time moves.
  void play(double seconds, double frame = 1.0 / 60);
  void frame(double dt = 1.0 / 60);
  /// Those who answer the client from within this program. Each does what there is to do and answers whether
  /// there was anything.
  std::vector<std::function<bool()>> peers;

  engine::SteppedClock& clock();
  ScriptedPhone& phone();

  /// Puts a file before the shipped one of that path.
  void putFile(const std::string& path, std::string_view content);

  /// What was logged so far. Only the errors are printed, and only when the test has failed.
  std::vector<std::string> log;
  bool hasLogged(std::string_view part) const;

 private:
  void settle();
  void printErrors() const;

  engine::LogSink sink_;
  TemporaryFolder data_;
  engine::Engine engine_;
};
