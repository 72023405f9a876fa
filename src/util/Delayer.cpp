/*
 * Runs a timer in every frame whose handler shares ownership of the state, so the countdown
 * doesn't depend on its Delayer.
 */
#include "util/Delayer.h"

#include "engine/Engine.h"

namespace {

struct Delayed : engine::Object {
  double delay = 0;
  engine::Callback func;
  engine::Handler<void(double)> updateFunc;
  double elapsed = 0;
  engine::Timer timer;

  void update(double dt) {
    updateFunc(dt);
    // Time is added after this test and must exceed the delay: with a delay of 1 and frames of
    // 0.5, func runs in the fourth frame. If updateFunc has stopped the timer, func isn't called.
    if (elapsed > delay && timer.isRunning()) {
      timer.stop();
      func();
    }
    elapsed += dt;
  }
};

}  // namespace

Delayer::Delayer(double delay, engine::Callback func, engine::Handler<void(double)> updateFunc) {
  const auto delayed = std::make_shared<Delayed>();
  delayed->delay = delay;
  delayed->func = std::move(func);
  delayed->updateFunc = std::move(updateFunc);
  timer_ = engine::scheduler().every(0, {delayed.get(), [delayed](double dt) { delayed->update(dt); }});
  delayed->timer = timer_;
}
