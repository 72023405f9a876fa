#include "server/Midnight.h"

#include "server/GameServer.h"
#include "server/World.h"

namespace server {

void eachMidnight(GameServer& server, const engine::Callback& action) {
  const auto begin = [&server, action] {
    eachMidnight(server, action);  // first, so that an action that fails is there again the next day
    action();
  };
  server.world.agenda.at(startOf(server.today() + 1), {&server, begin});
}

}  // namespace server
