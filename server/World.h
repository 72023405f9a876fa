#pragma once

#include "server/world/Agenda.h"
#include "server/world/Castles.h"
#include "server/world/Contest.h"
#include "server/world/Encounters.h"
#include "server/world/Ground.h"
#include "server/world/Helpers.h"
#include "server/world/Marches.h"
#include "server/world/RareSpots.h"
#include "server/world/Reports.h"
#include "server/world/Roaming.h"
#include "server/world/Watch.h"

namespace server {

/// The world map that all players share. Its parts know each other through it.
class World : public engine::Object {
 public:
  explicit World(GameServer& owner) : server(owner) {}
  /// The players are there: all that is to come is planned.
  void start() {
    castles.start();
    ground.start();
    rareSpots.start();
    marches.start();
    contest.start();
    roaming.start();
  }

  GameServer& server;
  Agenda agenda{server};
  Watch watch{*this};
  Ground ground{*this};
  RareSpots rareSpots{*this};
  Castles castles{*this};
  Helpers helpers{*this};
  Marches marches{*this};
  Encounters encounters{*this};
  Contest contest{*this};
  Reports reports{*this};
  Roaming roaming{*this};
};

}  // namespace server
