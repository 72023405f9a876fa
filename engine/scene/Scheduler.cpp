/*
 * Counts time for repeated and one-time callbacks and calls those that are due. Repeated ones run
 * during the pass over the list, one-time ones afterwards in the order in which they fell due. The
 * scheduler owns the states and Timer handles only watch them; stopping sets a flag, and the end
 * of update removes what is over.
 */
#include "engine/scene/Scheduler.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/Guard.h"
#include "engine/scene/Node.h"

namespace engine {

struct Timer::State {
  Handler<void(double)> repeated;  // either this
  Callback once;                   // or this
  double interval = 0;
  bool boundToNode = false;
  Weak<Node> node;
  std::uint64_t order = 0;
  double elapsed = 0;
  double sinceLastCall = 0;
  bool stopped = false;

  bool isOver() const { return stopped || !(repeated || once) || (boundToNode && !node); }
  // Reads the node unchecked, so isOver must have been asked first, as update does.
  bool rests() const { return boundToNode && node->rests(); }
  double overdue() const { return elapsed - interval; }
};

void Timer::stop() {
  if (const auto state = state_.lock()) state->stopped = true;
}

bool Timer::isRunning() const {
  const auto state = state_.lock();
  return state && !state->isOver();
}

Timer Scheduler::add(Timer::State state) {
  state.order = ++asked_;
  auto shared = std::make_shared<Timer::State>(std::move(state));
  timers_.add(shared);
  return Timer(shared);
}

Timer Scheduler::every(double interval, Handler<void(double)> function, Node* node) {
  return add({std::move(function), {}, interval, node != nullptr, node});
}

Timer Scheduler::after(double delay, Callback function, Node* node) {
  return add({{}, std::move(function), delay, node != nullptr, node});
}

void Scheduler::update(double dt) {
  std::vector<std::shared_ptr<Timer::State>> due;
  timers_.forEach([&](const auto& timer) {
    // Timers numbered above askedBefore_ do not count time yet.
    if (timer->order > askedBefore_ || timer->isOver() || timer->rests()) return;
    timer->elapsed += dt;
    timer->sinceLastCall += dt;
    if (timer->overdue() < 0) return;
    if (timer->once) {
      due.push_back(timer);
    } else {
      // The remainder carries over, which keeps the rhythm. With interval 1 and steps of 0.4, the
      // third step reaches 1.2: the function gets 1.2 and 0.2 remains. A step of 3.5 gives one
      // call, not three.
      timer->elapsed = timer->interval > 0 ? std::fmod(timer->elapsed, timer->interval) : 0;
      const double passed = std::exchange(timer->sinceLastCall, 0);
      guarded([&] { timer->repeated(passed); });
    }
  });
  std::sort(due.begin(), due.end(), [](const auto& a, const auto& b) {
    // The most overdue goes first: after a step of 0.5, a delay of 0.1 is 0.4 late and runs before
    // one of 0.3, which is 0.2 late.
    return a->overdue() != b->overdue() ? a->overdue() > b->overdue() : a->order < b->order;
  });
  for (const auto& timer : due) {
    // An earlier callback may have stopped this timer or destroyed its node.
    if (timer->isOver()) continue;
    timer->stopped = true;
    guarded([&] { timer->once(); });
  }
  timers_.removeIf([](const auto& timer) { return timer->isOver(); });
}

}  // namespace engine
