#include "server/fight/Lineup.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/BreachConfig.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "server/Player.h"
#include "types/AttrType.h"

namespace server {
namespace {

/// The level of companions who are this strong together.
int levelOf(std::int64_t power) {
  const double strength = std::pow(static_cast<double>(std::max<std::int64_t>(power, 0)) / 155, 1 / 1.4);
  return 1 + static_cast<int>(strength / 4);
}

int breachOf(int companion, int level) {
  int breach = 0;
  while (const auto* row = BreachConfig.find(companion * 100 + breach)) {
    if (row->att_lv >= level) break;
    ++breach;
  }
  return breach;
}

/// Breakthroughs give better forms of a companion's skill.
int skillOf(int companion, int breach) {
  for (; breach > 0; --breach) {
    const auto* row = BreachConfig.find(companion * 100 + breach);
    if (!row) continue;
    for (const Triple& talent : row->ex_value) {
      if (talent.type == E_ROLE_ATTR_TYPE::ATTENDANT_BASE_ATTR && talent.id == E_BASE_ATTR::SKILL_ID) {
        return static_cast<int>(talent.amount);
      }
    }
  }
  return static_cast<int>(BaseAttendantConfig.skill(companion));
}

/// Three of one race or more strengthen each other.
int resonanceOf(const std::vector<Lineup::Fighter>& fighters) {
  std::map<std::int64_t, int> races;
  for (const Lineup::Fighter& fighter : fighters) ++races[BaseAttendantConfig.race(fighter.companion)];
  for (const auto& [race, count] : races) {
    if (race > 0 && count >= 3) return static_cast<int>(race) * 10 + count;
  }
  return 0;
}

/// The ids of rows that fit, of which everybody chooses his own by a number.
template <class Rows, class Fits>
int choose(const Rows& rows, Fits fits, std::size_t number) {
  std::vector<int> ids;
  for (const auto& row : rows) {
    if (fits(row)) ids.push_back(static_cast<int>(row.id));
  }
  return ids.empty() ? 0 : ids[number % ids.size()];
}

}  // namespace

Lineup::Fighter companionOf(int companion, std::int64_t power) {
  const int level = levelOf(power);
  const int breach = breachOf(companion, level);
  return {.companion = companion, .skills = {skillOf(companion, breach)}, .level = level, .breach = breach};
}

Lineup lineupOf(const Player& player) {
  constexpr std::int64_t kLeastPower = 1000;  // of somebody who has just arrived
  Lineup lineup{.id = player.id,
                .name = player.name,
                .rank = static_cast<int>(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)),
                .leader = player.gender == 2 ? 11 : 12,
                .power = std::max(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER), kLeastPower)};
  const int level = levelOf(lineup.power);
  lineup.initiative = 30 + level;
  const auto number = static_cast<std::size_t>(player.id);
  for (std::size_t i = 0; i < 5; ++i) {
    const auto isCompanion = [](const BaseAttendantConfigRow& row) { return row.can_recruit == 1; };
    lineup.fighters.push_back(
        companionOf(choose(BaseAttendantConfig.getRows(), isCompanion, (number + i) * 11), lineup.power));
  }
  lineup.resonance = resonanceOf(lineup.fighters);
  for (const int place : {1, 2, 3}) {
    const auto fits = [place](const BaseTalismanConfigRow& row) { return row.pos == place; };
    const int talisman = choose(BaseTalismanConfig.getRows(), fits, number);
    lineup.talismans.push_back({.id = talisman,
                                .skill = static_cast<int>(TalismanExAttrConfig.skill_id(talisman * 1000 + 1)),
                                .step = level / 20});
  }
  return lineup;
}

Lineup monstersOf(int stage) {
  const auto* row = DungeonConfig.find(stage);
  if (!row) return {};
  return monstersOf(static_cast<int>(row->monster_id),
                    row->commend_power > 0 ? row->commend_power : row->power);
}

Lineup monstersOf(int group, std::int64_t recommendedPower) {
  constexpr double kWeaker = 0.82;  // so that a player of that power wins four times in five
  const auto* row = MonsterConfig.find(group);
  if (!row) return {};
  Lineup lineup{.kind = BatAttendType::NPC,
                .id = group,
                .name = row->name,
                .leader = std::atoi(row->spine_ani.c_str()),
                .power = std::llround(static_cast<double>(recommendedPower) * kWeaker),
                .initiative = static_cast<int>(row->uphand),
                .resonance = static_cast<int>(row->restrain_id)};
  for (const auto& [companion, skill] : row->battle_unit) {
    // A chief stands there once for each of his skills.
    std::vector<Lineup::Fighter>& fighters = lineup.fighters;
    const auto known = std::find_if(fighters.begin(), fighters.end(), [id = companion](const auto& fighter) {
      return fighter.companion == id;
    });
    if (known != fighters.end()) {
      known->skills.push_back(static_cast<int>(skill));
    } else {
      const int level = levelOf(recommendedPower);
      fighters.push_back(
          {.companion = static_cast<int>(companion), .skills = {static_cast<int>(skill)}, .level = level});
    }
  }
  for (const auto& [talisman, skill] : row->talisman) {
    lineup.talismans.push_back({.id = static_cast<int>(talisman), .skill = static_cast<int>(skill)});
  }
  return lineup;
}

}  // namespace server
