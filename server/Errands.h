#pragma once

#include <vector>

#include "engine/core/Handler.h"
#include "server/GameServer.h"
#include "server/World.h"

namespace server {

// Errands are done later, though the server may have ended meanwhile. `State`, which is kept, lists `all`
// that are still to come, each with its `time`.

template <class State>
using ErrandOf = typename decltype(State::all)::value_type;
template <class State>
using Doing = engine::Handler<void(const ErrandOf<State>&)>;

template <class State>
void planErrand(GameServer& server, const ErrandOf<State>& errand, const Doing<State>& doIt) {
  const auto act = [&server, errand, doIt] {
    std::erase(server.of<State>().all, errand);
    doIt(errand);
  };
  server.world.agenda.at(errand.time, {&server, act});
}
/// Plans those that are kept.
template <class State>
void planErrands(GameServer& server, const Doing<State>& doIt) {
  for (const auto& errand : server.of<State>().all) planErrand<State>(server, errand, doIt);
}
template <class State>
void addErrand(GameServer& server, const ErrandOf<State>& errand, const Doing<State>& doIt) {
  server.of<State>().all.push_back(errand);
  planErrand<State>(server, errand, doIt);
}

}  // namespace server
