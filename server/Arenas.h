#pragma once

#include <cstdint>
#include <vector>

#include "server/fight/Lineup.h"
#include "types/Triple.h"

namespace server {

class GameServer;
class Player;

// What the ladder and the rank arena share.

enum class Arena { ladder = 1, ranks = 2 };

/// One player against another, or against a computer.
struct ArenaBattle {
  Arena arena = Arena::ladder;
  std::int64_t id = 0;  // of its report
  Player* attacker = nullptr;
  Player* defender = nullptr;  // null for a computer
  // Ladder: by how much the scores of attacker and defender change. Ranks: the attacker's place before and
  // after.
  std::int64_t first = 0;
  std::int64_t second = 0;
};
/// Both find it among their records. The defender hears of it at once.
void recordBattle(GameServer& server, const ArenaBattle& battle);

/// A computer who defends a stage of the arenas. Somebody as strong as he is wins half of the time.
Lineup computerOf(int stage, std::int64_t power);

/// What a player has reached: on the ladder a key of `BowSectionConfig`, in the rank arena his place or 0.
int ladderGradeOf(GameServer& server, Player& player);
int arenaPlaceOf(Player& player);

/// A neighbour challenges the player, who loses points or his place if he is beaten. False when nobody can.
bool attackOnLadder(GameServer& server, Player& victim);
bool attackInRankArena(GameServer& server, Player& victim);

/// What the places have earned: on the ladder at the end of a season, in the rank arena each day and each
/// week.
void payLadder(GameServer& server);
void payDayInRankArena(GameServer& server);
void payWeekInRankArena(GameServer& server);
void pay(GameServer& server, Player& player, const char* title, int rank, const std::vector<Triple>& award);

}  // namespace server
