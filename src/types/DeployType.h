#pragma once

#include <cstdint>

/// What is fought, or edited, on the lineup screen.
namespace E_BATTLE_TYPE {
enum Type {
  NORMAL_DUP = 0,
  HARD_DUP = 1,
  DEVIL_TOWN = 2,
  BOSS = 3,
  BOW = 4,  // the ladder's defence
  BOW_ATK = 5,
  TRAVEL = 6,
  DAILY_DUP = 7,
  BOW_SS_DEF = 8,  // the rank arena's defence
  BOW_SS_ATK = 9,
  BOW_SS_SIMULATE = 10,
  GHOST_DUP = 11,
  MONSTER_DUP = 12,
  MONSTER_II_DUP = 13,
  LING_SHAN = 14,
  SLG_TREASURE = 15,
  SLG_TROOP = 999,
};
}  // namespace E_BATTLE_TYPE

/// The kinds of lineups that the server stores. Each daily dungeon has two more, by its id.
namespace E_DEPLOY_TYPE {
enum Type {
  ATTENDANT = 0,  // the main lineup
  BOW = 1,
  DEVIL_TOWN = 2,
  BOSS = 3,
  BOW_ATK = 4,
  BOW_SS_DEF = 5,
  BOW_SS_ATK = 6,
  MONSTER_DUP = 7,
  LING_SHAN = 8,
  SLG_TREASURE = 9,
};
}  // namespace E_DEPLOY_TYPE

/// What a feature tells the lineup screen about its battle: the kind, and what that kind needs.
struct DeployParams {
  int battle_type = E_BATTLE_TYPE::NORMAL_DUP;
  int dup_id = 0;                   // the stage; of a daily dungeon, the dungeon itself
  int hard_idx = 0;                 // the daily dungeon's difficulty, 1 to 10
  bool show_has_empty_tips = true;  // asks before a lineup with free places fights
  int rank = 0;                     // the opponent's in the rank arena
  std::int64_t player_id = 0;       // the opponent, 0 for the computer
  int monster_id = 0;
  int ghost_dup_id = 0;                        // the floor of the ghost tower
  int monster_dup_id = 0;                      // the floor of a monster tower
  int troop_id = 0;                            // on the world map, 1 to 5
  int deploy_type = E_DEPLOY_TYPE::ATTENDANT;  // follows from the others when the screen opens
};
