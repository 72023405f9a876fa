#include "server/fight/Lineup.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Talismans.h"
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
  while (const auto* row = BreachConfig.findStep(companion, breach)) {
    if (row->att_lv >= level) break;
    ++breach;
  }
  return breach;
}

Lineup::Fighter fighterOf(const AttendantData& companion) {
  return {.companion = companion.tid,
          .skills = {companion.skill},
          .level = companion.level,
          .breach = companion.breach,
          .skin = companion.skin_id};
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

std::int64_t powerOf(const std::vector<const AttendantData*>& companions) {
  std::int64_t power = 0;
  for (const AttendantData* companion : companions) power += companion->power;
  return power;
}

std::vector<Lineup::Talisman> talismansOf(Player& player, const StoredLineup& stored) {
  std::vector<Lineup::Talisman> talismans;
  const auto& owned = player.of<Talismans>().owned;
  for (const std::int64_t id : stored.talismans) {
    const auto found = owned.find(id);
    if (found == owned.end()) continue;
    const Talisman& talisman = found->second;
    talismans.push_back(
        {.id = talisman.tid,
         .skill = static_cast<int>(TalismanExAttrConfig.skill_id(talisman.tid * 1000 + talisman.star)),
         .step = talisman.level / 20});
  }
  return talismans;
}

}  // namespace

Lineup::Fighter companionOf(int companion, std::int64_t power) {
  const int level = levelOf(power);
  return fighterOf(makeCompanion(companion, level, breachOf(companion, level)));
}

Lineup lineupOf(Player& player, int kind) { return lineupOf(player, findLineup(player, kind)); }

/// His gear and his rank count as well. Those who could fight better in another lineup fight with less.
Lineup lineupOf(Player& player, const StoredLineup& stored) {
  constexpr std::int64_t kLeastPower = 1500;  // of somebody who has just arrived: enough for the first stage
  const std::vector<const AttendantData*> strongest = strongestCompanions(player, 5);
  std::vector<const AttendantData*> chosen;
  for (const int companion : stored.companions) {
    if (const AttendantData* record = findCompanion(player, companion)) chosen.push_back(record);
  }
  if (chosen.empty()) chosen = strongest;
  const std::int64_t best = std::max(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER), kLeastPower);
  const std::int64_t most = std::max<std::int64_t>(powerOf(strongest), 1);
  Lineup lineup{.id = player.id,
                .name = player.name,
                .rank = static_cast<int>(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)),
                .leader = player.gender == 2 ? 11 : 12,
                .power = best * powerOf(chosen) / most,
                .talismans = talismansOf(player, stored)};
  lineup.initiative = 30 + levelOf(best);
  for (const AttendantData* companion : chosen) lineup.fighters.push_back(fighterOf(*companion));
  lineup.resonance = resonanceOf(lineup.fighters);
  return lineup;
}

std::int64_t hpOf(std::int64_t power) {
  constexpr std::int64_t kHpOfPower = 4;  // equals fight for six to eight rounds
  return std::max<std::int64_t>(power * kHpOfPower, 1);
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
