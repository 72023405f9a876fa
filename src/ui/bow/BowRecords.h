#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "types/BoxState.h"

// What the server tells of the arenas: the ladder, on which players are matched and climb through grades, and
// the rank arena with its numbered places.

/// The two, as records of battles name them.
enum class Arena { ladder = 1, ranks = 2 };

/// The player's season on the ladder.
struct BowData {
  int id = 1;  // the kind of season, a key of `BowSeasonConfig`
  int season_num = 1;
  double start_time = 0;
  double end_time = 0;
  std::int64_t power = 0;
  std::int64_t all_combat_times = 0;
  std::int64_t win_combat_times = 0;
};

/// His score on the ladder, and what his grade earns him today.
struct LastRankData {
  std::int64_t score = 0;
  BoxState award_info = BoxState::Got;
};

/// Whom the ladder has found for him. Computers stand in where there are too few players.
struct MatchData {
  bool is_monster = false;
  std::string nick;
  int dh = 1;  // his rank
  std::int64_t force = 0;
  int dust = 0;  // his figure; 0 for none
  int skin_id = 0;
  std::int64_t wins = 0;
  std::int64_t losts = 0;
  std::int64_t score = 0;
  engine::Value lineup;  // for `enemyPlayer`
};

/// A battle in one of the arenas.
struct BowRecord {
  struct Side {
    struct Companion {
      int attendant_id = 0;
      int breach = 0;
    };
    std::string name;
    int dh = 0;
    std::int64_t force = 0;
    std::int64_t player_id = 0;
    std::vector<Companion> att_tid_list;
  };
  Side a_player;  // who attacked
  Side b_player;
  double time = 0;
  std::int64_t battle_id = 0;
  bool isWin = false;  // for the player
  Arena battle_type = Arena::ladder;
  // Ladder: by how much the scores of attacker and defender have changed. Rank arena: the attacker's place
  // before and after; the defender's are the same two the other way round.
  std::int64_t old_rank = 0;
  std::int64_t new_rank = 0;
};

/// Who holds a place of the rank arena.
struct BowSsData {
  int rank = 0;
  std::int64_t player_id = 0;  // 0 for a computer
  int dh = 1;
  std::string player_name;
  std::int64_t power = 0;
  int bust = 0;  // his figure
  int skin_id = 0;
  std::string slogan;  // his own words
  int slogan_id = 0;
  int dup_id = 0;  // where a computer defends the place, and as whom
  int monster_id = 0;

  bool operator==(const BowSsData&) const = default;
};
