#include "support/TestEngine.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/system/Network.h"
#include "engine/system/Phone.h"
#include "engine/system/Screen.h"
#include "engine/system/UserStore.h"
#include "engine/system/Video.h"

namespace {

engine::Platform silentPlatform() {
  engine::Platform platform;
  platform.clock = std::make_unique<engine::SteppedClock>();
  platform.screen = std::make_unique<engine::SilentScreen>();
  return platform;
}

}  // namespace

TestEngine::TestEngine()
    : sink_(engine::setLogSink([this](engine::LogChannel, const std::string& line) { log.push_back(line); })),
      clock_(nullptr),
      engine_(silentPlatform()) {
  clock_ = dynamic_cast<engine::SteppedClock*>(engine_.platform().clock.get());
  engine::randomSource().seed(1);
}

TestEngine::~TestEngine() { engine::setLogSink(sink_); }

bool TestEngine::hasLogged(std::string_view part) const {
  return std::any_of(log.begin(), log.end(),
                     [part](const std::string& line) { return line.find(part) != std::string::npos; });
}

void TestEngine::frame(double dt) {
  const engine::Platform& platform = engine_.platform();
  if (platform.network) platform.network->settle();
  if (platform.http) platform.http->settle();
  clock_->advance(dt);
  engine_.frame(dt);
}

void TestEngine::play(double seconds, double dt) {
  const long frames = std::lround(seconds / dt);
  for (long i = 0; i < frames; ++i) frame(dt);
}
