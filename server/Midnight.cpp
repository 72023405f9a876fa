#include "server/Midnight.h"

#include <algorithm>

#include "server/GameServer.h"

namespace server {

/// The world's clock may be moved on, so it is looked at more often than once a day.
void eachMidnight(GameServer& server, const engine::Callback& action) {
  constexpr double kLook = 5;
  const std::int64_t day = server.today();
  const auto look = [&server, action, day] {
    if (server.today() != day) action();
    eachMidnight(server, action);
  };
  server.at(std::min(startOf(day + 1), server.now() + kLook), {&server, look});
}

}  // namespace server
