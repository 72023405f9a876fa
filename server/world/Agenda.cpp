/*
 * Keeps events sorted by their time and runs those that the server's clock has passed. Each event
 * sets a server timer of its own, and look() checks again every second. While an event runs, now()
 * gives its due time, so that what it plans follows from there.
 */
#include "server/world/Agenda.h"

#include <algorithm>

#include "engine/core/Guard.h"
#include "server/GameServer.h"

namespace server {

void Agenda::begin() {
  time_.reset();
  look();
}

/// A timer that was set while the server was busy may be too early.
void Agenda::look() {
  constexpr double kPause = 1;
  server_.at(server_.present() + kPause, {this, [this] {
                                            catchUp();
                                            look();
                                          }});
}

void Agenda::at(double time, engine::Callback event) {
  // A time already past is raised to now(), so time can't run backwards while catching up.
  events_.emplace(std::max(time, now()), std::move(event));
  constexpr double kMoment = 0.05;  // timers may be early by less
  server_.at(time + kMoment, {this, [this] { catchUp(); }});
}

void Agenda::after(double pause, engine::Callback event) { at(server_.present() + pause, std::move(event)); }

void Agenda::catchUp() {
  // An event that gets here again leaves the work to the outer loop.
  if (std::exchange(isCatchingUp_, true)) return;
  while (!events_.empty() && events_.begin()->first <= server_.present()) {
    // Taken out before it runs, so that it may plan others; the same loop reaches those already
    // due.
    const auto event = events_.extract(events_.begin());
    time_ = event.key();
    engine::guarded([&event] { event.mapped()(); });
  }
  time_.reset();
  isCatchingUp_ = false;
}

double Agenda::now() const { return time_.value_or(server_.present()); }

}  // namespace server
