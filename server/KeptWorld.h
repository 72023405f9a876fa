#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "server/BattleBook.h"
#include "server/States.h"

namespace server {

struct KeptPlayer {
  int id = 0;
  bool isHere = false;  // with a client
  States::Packed self;
  States::AllPacked states;

  bool operator==(const KeptPlayer&) const = default;
};
KEPT(KeptPlayer, id, isHere, self, states)

/// All of a world that lasts, at one moment.
struct KeptWorld {
  double time = 0;                            // of the moment; 0 for a world that is yet to begin
  double clock = 0;                           // what the device's clock said then
  std::int64_t opened = 0;                    // its first day
  int firstId = 100'001;                      // of its players, who are numbered from there
  std::map<std::string, KeptPlayer> players;  // by account
  States::AllPacked states;                   // what is kept for all
  BattleBook battles;

  /// Whether nothing has changed between the two but the time.
  bool isLike(const KeptWorld& other) const {
    return players == other.players && states == other.states && battles == other.battles;
  }
};
KEPT(KeptWorld, time, clock, opened, firstId, players, states, battles)

}  // namespace server
