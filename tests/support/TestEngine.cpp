/*
 * Builds an engine on a clock that is stepped by hand, with a scripted phone and network. A frame
 * first polls network, http, worker and peers until none has work left, then advances the clock,
 * then runs the engine. The log sink, random source, settings, Build and DebugCfg are shared by
 * the whole program, so constructor and destructor set them anew for each test.
 */
#include "support/TestEngine.h"

#include <algorithm>
#include <cmath>
#include <iostream>
#include <set>

#include "BuildSettings.h"
#include "Settings.h"
#include "engine/core/Random.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/system/Screen.h"
#include "engine/system/UserStore.h"
#include "engine/system/Worker.h"
#include "support/ScriptedNetwork.h"

namespace {

engine::Platform steppedPlatform(const std::string& data, std::unique_ptr<engine::Screen> screen) {
  engine::Platform platform =
      engine::makeDevicePlatform({.data = data, .sound = false}, std::make_unique<engine::SteppedClock>());
  platform.phone = std::make_unique<ScriptedPhone>();
  // The device's network moves into the scripted one, which holds it from here on.
  platform.network = std::make_unique<ScriptedNetwork>(std::move(platform.network));
  platform.screen = screen ? std::move(screen) : std::make_unique<engine::SilentScreen>();
  return platform;
}

}  // namespace

// Members are built in the header's order: log exists before the sink that writes to it, and the
// sink is set before the engine, so that lines from the engine's start are caught too.
TestEngine::TestEngine(std::unique_ptr<engine::Screen> screen)
    : sink_(engine::setLogSink([this](engine::LogChannel, const std::string& line) { log.push_back(line); })),
      engine_(steppedPlatform(data_.path(), std::move(screen))) {
  engine::randomSource().seed(1);
  settings() = {};
  settings().load(engine::files().getFullPath("settings.json"));
}

TestEngine::~TestEngine() {
  engine::setLogSink(sink_);
  if (testing::Test::HasFailure()) printErrors();
  // Tests change them, and clients set them up for their platform.
  Build = {};
  DebugCfg = {};
}

void TestEngine::printErrors() const {
  std::set<std::string_view> printed;
  for (const std::string& line : log) {
    if (line.starts_with("[ERR]") && printed.insert(line).second) std::cerr << line << '\n';
  }
}

void TestEngine::putFile(const std::string& path, std::string_view content) {
  engine::Files& files = engine::files();
  const std::string folder = files.getWritablePath() + "update/";
  // For ui/List.xml this makes update/ui/. Without a slash rfind gives npos, npos + 1 is 0, and
  // only update/ is made.
  files.createDirectory(folder + path.substr(0, path.rfind('/') + 1));
  files.write(folder + path, content);
  files.addSearchPathInFront(folder);
}

bool TestEngine::hasLogged(std::string_view part) const {
  return std::any_of(log.begin(), log.end(),
                     [part](const std::string& line) { return line.find(part) != std::string::npos; });
}

engine::SteppedClock& TestEngine::clock() {
  return dynamic_cast<engine::SteppedClock&>(engine::deviceClock());
}

ScriptedPhone& TestEngine::phone() { return dynamic_cast<ScriptedPhone&>(engine::phone()); }

void TestEngine::settle() {
  const engine::Platform& platform = engine_.platform();
  bool busy = true;
  // Another round follows whenever one had work, as a peer's answer may be new input for the
  // network. With |= each source is polled even if an earlier one was busy.
  while (busy) {
    busy = platform.network->poll();
    busy |= platform.http->poll();
    busy |= engine::worker().poll();
    for (const auto& peer : peers) busy |= peer();
  }
}

void TestEngine::frame(double dt) {
  settle();
  clock().advance(dt);
  engine_.frame(dt);
}

void TestEngine::play(double seconds, double dt) {
  // Rounded, since a quotient such as 0.05 / (1.0 / 60) may fall just beside the whole number 3.
  const long frames = std::lround(seconds / dt);
  for (long i = 0; i < frames; ++i) frame(dt);
}
