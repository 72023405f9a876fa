#include "server/Midnight.h"

#include "server/GameServer.h"

namespace server {

void eachMidnight(GameServer& server, const engine::Callback& action) {
  constexpr double kDay = 86400;
  constexpr double kZone = 8 * 3600;
  const auto begin = [&server, action] {
    action();
    eachMidnight(server, action);
  };
  server.at(static_cast<double>(server.today() + 1) * kDay - kZone, {&server, begin});
}

}  // namespace server
