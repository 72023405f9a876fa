#include "server/world/Agenda.h"

#include <algorithm>

#include "engine/core/Guard.h"
#include "server/GameServer.h"

namespace server {

void Agenda::standStill(double time, double clock) {
  time_ = latest_ = time;
  server_.clockAhead = behind_ = std::max(time - clock, 0.0);
  keepTimeGoing();
}

void Agenda::begin() {
  time_.reset();
  look();
}

/// The clock may be moved on, which no timer notices.
void Agenda::look() {
  constexpr double kPause = 1;
  server_.at(server_.present() + kPause, {this, [this] {
                                            catchUp();
                                            look();
                                          }});
}

void Agenda::at(double time, engine::Callback event) {
  events_.emplace(std::max(time, now()), std::move(event));
  constexpr double kMoment = 0.05;  // timers may be early by less
  server_.at(time + kMoment, {this, [this] { catchUp(); }});
}

void Agenda::after(double pause, engine::Callback event) { at(server_.present() + pause, std::move(event)); }

/// A device's clock that is set back would bring yesterday again, with all its awards: the world runs ahead
/// of it, until that clock is put right and leaps on by as much. Shorter leaps are time that has passed.
void Agenda::keepTimeGoing() {
  constexpr double kLeap = 60;  // nobody puts a clock right more exactly
  const double passed = server_.present() - latest_;
  double lead = 0;
  if (passed < 0) lead = -passed;
  if (passed > kLeap && passed > behind_ - kLeap) lead = -std::min(passed, behind_);
  behind_ += lead;
  server_.clockAhead += lead;
  latest_ = server_.present();
}

void Agenda::catchUp() {
  if (std::exchange(isCatchingUp_, true)) return;
  keepTimeGoing();
  while (!events_.empty() && events_.begin()->first <= server_.present()) {
    const auto event = events_.extract(events_.begin());
    time_ = event.key();
    engine::guarded([&event] { event.mapped()(); });
  }
  time_.reset();
  isCatchingUp_ = false;
}

double Agenda::now() const { return time_.value_or(server_.present()); }

}  // namespace server
