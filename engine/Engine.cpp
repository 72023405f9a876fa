/*
 * Holds the one engine and drives its frames. Building an Engine makes its parts and registers it
 * as the current one, and the free functions at the end find those parts through Engine::get. The
 * loop in run polls the outside world, measures the time since the last round and hands it to
 * frame, which moves actions and timers before it draws.
 */
#include "engine/Engine.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/anim/Skeletons.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/system/Network.h"
#include "engine/system/Phone.h"
#include "engine/system/Screen.h"
#include "engine/system/UserStore.h"
#include "engine/system/Video.h"
#include "engine/system/Worker.h"
#include "engine/text/Fonts.h"
#include "engine/widgets/Layouts.h"

namespace engine {
namespace {

// Set and cleared by the engine itself; it owns nothing.
Engine* current = nullptr;

/// Animations don't jump after a frame that loaded much, or after a sleep.
constexpr double kLongestGameStep = 0.1;

}  // namespace

// Defined here and not in the header, because destroying a unique_ptr needs the complete type, and
// the header only declares the parts.
Platform::Platform() = default;
Platform::Platform(Platform&&) noexcept = default;
Platform::~Platform() = default;

Engine::Engine(Platform platform)
    : platform_(std::move(platform)),
      worker_(std::make_unique<Worker>()),
      random_(std::make_unique<Random>()),
      scheduler_(std::make_unique<Scheduler>()),
      realTimeScheduler_(std::make_unique<Scheduler>()),
      events_(std::make_unique<EventDispatcher>()),
      touches_(std::make_unique<TouchDispatcher>()),
      fonts_(std::make_unique<Fonts>()),
      pictures_(std::make_unique<Pictures>()),
      skeletons_(std::make_unique<Skeletons>()),
      layouts_(std::make_unique<Layouts>()) {
  // A throw here leaves the first engine registered, as the destructor of a half-built object
  // doesn't run.
  if (current) throw Error("there is an engine already");
  current = this;
  // Made last, once the engine is registered, so that its constructor can already reach the other
  // parts through get.
  director_ = std::make_unique<Director>();
}

Engine::~Engine() {
  // While what leaves still finds every other part.
  director_->end();
  // Goes while get still works. The other members are destroyed after this body, when get throws,
  // in reverse order of declaration: director_ first, platform_ last.
  layouts_.reset();
  current = nullptr;
}

Engine& Engine::get() {
  if (!current) throw Error("there is no engine");
  return *current;
}

void Engine::frame(double dt, double gameStep) {
  // The limit comes before the time scale: with a dt of 0.5, a limit of 0.1 and a scale of 2, game
  // time moves by 0.2, while real-time timers get the full 0.5.
  const double gameTime = std::min(dt, gameStep) * director_->getTimeScale();
  scheduler_->startFrame();
  realTimeScheduler_->startFrame();
  director_->actions().update(gameTime);
  realTimeScheduler_->update(dt);
  scheduler_->update(gameTime);
  if (platform_.screen) guarded([this] { platform_.screen->draw(*this); });
  director_->endFrame();
  fonts_->glyphs().endFrame();
}

void Engine::run(double framesPerSecond) {
  const double pace = 1 / framesPerSecond;
  double last = platform_.clock->steady();
  // Read once a round, so a quit during polling still lets that round's frame finish.
  while (!quits_) {
    if (platform_.screen) guarded([this] { platform_.screen->pollInput(*this); });
    if (platform_.network) platform_.network->poll();
    if (platform_.http) platform_.http->poll();
    worker_->poll();
    const double start = platform_.clock->steady();
    frame(start - last, kLongestGameStep);
    last = start;
    // At 60 frames a second a round has 16.7 ms; if 5 are used, it sleeps 11.7. A late frame skips
    // the sleep, and the next dt is longer instead of extra frames making up for it.
    const double rest = start + pace - platform_.clock->steady();
    if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
  }
}

Director& director() { return *Engine::get().director_; }
EventDispatcher& events() { return *Engine::get().events_; }
Fonts& fonts() { return *Engine::get().fonts_; }
Layouts& layouts() { return *Engine::get().layouts_; }
Pictures& pictures() { return *Engine::get().pictures_; }
Random& randomSource() { return *Engine::get().random_; }
Scheduler& scheduler() { return *Engine::get().scheduler_; }
Scheduler& realTimeScheduler() { return *Engine::get().realTimeScheduler_; }
Skeletons& skeletons() { return *Engine::get().skeletons_; }
TouchDispatcher& touches() { return *Engine::get().touches_; }
Worker& worker() { return *Engine::get().worker_; }

// The platform must have been given the part that is asked for: unlike frame and run, these
// functions don't test for null.
Audio& audio() { return *Engine::get().platform().audio; }
Clock& deviceClock() { return *Engine::get().platform().clock; }
Files& files() { return *Engine::get().platform().files; }
Http& http() { return *Engine::get().platform().http; }
Network& network() { return *Engine::get().platform().network; }
Phone& phone() { return *Engine::get().platform().phone; }
Screen& screen() { return *Engine::get().platform().screen; }
UserStore& userStore() { return *Engine::get().platform().userStore; }
VideoPlayer& videoPlayer() { return *Engine::get().platform().videoPlayer; }

}  // namespace engine
