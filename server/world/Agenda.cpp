#include "server/world/Agenda.h"

#include "engine/core/Guard.h"
#include "server/GameServer.h"

namespace server {

void Agenda::at(double time, engine::Callback event) {
  events_.emplace(time, std::move(event));
  constexpr double kMoment = 0.05;  // timers may be early by less
  server_.at(time + kMoment, {this, [this] { catchUp(); }});
}

void Agenda::catchUp() {
  if (eventTime_ != 0) return;
  while (!events_.empty() && events_.begin()->first <= server_.now()) {
    const auto event = events_.extract(events_.begin());
    eventTime_ = event.key();
    engine::guarded([&event] { event.mapped()(); });
    eventTime_ = 0;
  }
}

double Agenda::now() const { return eventTime_ == 0 ? server_.now() : eventTime_; }

}  // namespace server
