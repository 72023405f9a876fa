#pragma once

#include "engine/core/Value.h"
#include "server/Daily.h"
#include "server/Kept.h"

namespace server {

/// What a player has to do with others on the travel board.
struct Journeys {
  engine::Value::List log;  // as his client lists them, one for each friend and journey
  struct Today {
    int invited = 0;
    int wasInvited = 0;
  };
  Daily<Today> today;
};
KEPT(Journeys::Today, invited, wasInvited)
KEPT(Journeys, log, today)

constexpr int kJourneysADay = 5;

}  // namespace server
