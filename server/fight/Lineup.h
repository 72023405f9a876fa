#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "server/Kept.h"
#include "types/BattleType.h"
#include "types/DeployType.h"
#include "types/FightAttrs.h"

struct AttendantData;

namespace server {

class Player;
struct StoredLineup;

/// Those who enter a fight together.
struct Lineup {
  struct Fighter {
    int companion = 0;
    std::vector<int> skills;  // used in turn
    int level = 1;
    int breach = 0;
    int skin = 0;
    bool isLent = false;  // by another player
  };
  struct Talisman {
    int id = 0;
    int skill = 0;
    int step = 0;
  };

  BatAttendType::Type kind = BatAttendType::PLAYER;
  std::int64_t id = 0;  // the player's, or that of the group in `MonsterConfig`
  std::string name;
  int rank = 0;            // of the player
  int leader = 0;          // the model of who leads them
  std::int64_t power = 0;  // how strong all are together
  double damage = 1;       // by how much more they deal than that says
  /// What several fights in a row have left them. Usually they begin with all that their power gives.
  struct Hp {
    std::int64_t left;
    std::int64_t most;
  };
  std::optional<Hp> hp;
  int initiative = 0;     // who has more of it acts first
  int resonance = 0;      // a key of `BattleRestrainConfig`
  FightAttrs attributes;  // the chances and levels that no power shows
  std::vector<Fighter> fighters;
  std::vector<Talisman> talismans;  // the main one first
};
KEPT(Lineup::Fighter, companion, skills, level, breach, skin, isLent)
KEPT(Lineup::Talisman, id, skill, step)
KEPT(Lineup::Hp, left, most)
KEPT(Lineup, kind, id, name, rank, leader, power, damage, hp, initiative, resonance, attributes, fighters,
     talismans)

/// Who fights for a player: his main lineup, or the one that he has stored for this kind of battle.
Lineup lineupOf(Player& player, int kind = E_DEPLOY_TYPE::ATTENDANT);
/// The same for any lineup of his.
Lineup lineupOf(Player& player, const StoredLineup& stored);
Lineup::Fighter fighterOf(const AttendantData& companion);
/// A companion as he is in a lineup of this power.
Lineup::Fighter companionOf(int companion, std::int64_t power);

/// What a lineup of this power has in a fight.
std::int64_t hpOf(std::int64_t power);

/// Who waits in a stage of `DungeonConfig`.
Lineup monstersOf(int stage);
/// A group of `MonsterConfig` for a player of this power.
Lineup monstersOf(int group, std::int64_t recommendedPower);

}  // namespace server
