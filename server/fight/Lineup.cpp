/*
 * Builds the lineups that `fight` takes, from a player's stored teams or from the config of
 * monsters. For players, power and chances come from `strengthOf` and the fighters from the
 * companions they own. For monsters the power is derived from the one recommended for the stage,
 * and their level follows from it. What isn't found is left out, so a lineup can come back without
 * fighters, which callers have to rule out before a fight.
 */
#include "server/fight/Lineup.h"

#include <algorithm>
#include <cmath>

#include "config/BattleRestrainConfig.h"
#include "config/BreachConfig.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "rules/LineupPower.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "server/fight/Strength.h"
#include "types/AttrType.h"

namespace server {
namespace {

/// The level of companions who are this strong together. Power grows as `power` in tools/rows/foes.py has it.
int levelOf(std::int64_t power) {
  constexpr double kHighest = 200;
  // Undoes the growth of power. For 18500: 18500 / 185 = 100, to the power of 1 / 1.3 about 34.5,
  // and 1.3 * 34.5^0.73 is about 17.3, so level 17. A negative power counts as 0, since `pow`
  // gives no number for a negative base with such an exponent; 0 ends at level 1.
  const double strength = std::pow(static_cast<double>(std::max<std::int64_t>(power, 0)) / 185, 1 / 1.3);
  return static_cast<int>(std::clamp(1.3 * std::pow(strength, 0.73), 1.0, kHighest));
}

int breachOf(int companion, int level) {
  int breach = 0;
  while (const auto* row = BreachConfig.findStep(companion, breach)) {
    // A step counts once the level is above its `att_lv`, not when it is equal. With steps at 20
    // and 40, level 40 gives breach 1 and level 41 gives 2. The walk also ends where the table has
    // no further step.
    if (row->att_lv >= level) break;
    ++breach;
  }
  return breach;
}

std::vector<Lineup::Talisman> talismansOf(Player& player, const StoredLineup& stored) {
  std::vector<Lineup::Talisman> talismans;
  const auto& owned = player.of<Talismans>().owned;
  for (const std::int64_t id : stored.talismans) {
    const auto found = owned.find(id);
    // The stored team may name a talisman that he doesn't own; it is skipped and the others move
    // up, keeping their order.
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

Lineup::Fighter fighterOf(const AttendantData& companion) {
  return {.companion = companion.tid,
          .skills = {companion.skill},
          .level = companion.level,
          .breach = companion.breach,
          .skin = companion.skin_id};
}

Lineup::Fighter companionOf(int companion, std::int64_t power) {
  const int level = levelOf(power);
  // The level is needed twice, as the breach has to fit it.
  return fighterOf(makeCompanion(companion, level, breachOf(companion, level)));
}

Lineup lineupOf(Player& player, int kind) { return lineupOf(player, findLineup(player, kind)); }

Lineup lineupOf(Player& player, const StoredLineup& stored) {
  // Power, initiative and chances come from this one calculation. `hp` stays unset, so the side
  // begins with what its power gives.
  const LineupPower strength = strengthOf(player, stored);
  Lineup lineup{.id = player.id,
                .name = player.name,
                .rank = static_cast<int>(player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)),
                .leader = player.gender == 2 ? 11 : 12,
                .power = std::max<std::int64_t>(strength.power + extraPowerOf(player), 0),
                .initiative = static_cast<int>(strength.initiative),
                .resonance = resonanceOf(stored.companions) + resonancesFor(stored),
                .attributes = strength.chances,
                .talismans = talismansOf(player, stored)};
  for (const int companion : stored.companions) {
    // Companions without a record are left out, so there can be fewer fighters than the stored
    // lineup names.
    if (const AttendantData* record = findCompanion(player, companion)) {
      lineup.fighters.push_back(fighterOf(*record));
    }
  }
  return lineup;
}

std::int64_t hpOf(std::int64_t power) {
  constexpr std::int64_t kHpOfPower = 4;  // equals fight for six to eight rounds
  // A power of 1000 gives 4000 HP. At least 1 is left, so that a lineup without power doesn't
  // start out fallen.
  return std::max<std::int64_t>(power * kHpOfPower, 1);
}

Lineup monstersOf(int stage) {
  const auto* row = DungeonConfig.find(stage);
  // An unknown stage gives an empty lineup, as an unknown group does below.
  if (!row) return {};
  // The first chapter recommends nothing. A beginner is through it quickly: its foes have half of his power.
  return monstersOf(static_cast<int>(row->monster_id),
                    row->commend_power > 0 ? row->commend_power : row->power / 2);
}

Lineup monstersOf(int group, std::int64_t recommendedPower) {
  // So that a player of that power wins four times in five. A chief alone makes more of it, and so do races
  // that stand together.
  constexpr double kTeam = 1.05;
  constexpr double kChief = 1.03;
  constexpr double kRaceTogether = 0.95;
  const auto* row = MonsterConfig.find(group);
  if (!row) return {};
  Lineup lineup{.kind = BatAttendType::NPC,
                .id = group,
                .name = row->name,
                .leader = std::atoi(row->spine_ani.c_str()),
                .initiative = static_cast<int>(row->uphand),
                .resonance = static_cast<int>(row->restrain_id),
                .attributes = {{E_FIGHT_ATTR::DAM_LEVEL, static_cast<double>(row->dam_level)},
                               {E_FIGHT_ATTR::RESIST_LEVEL, static_cast<double>(row->resist_level)}}};
  for (const auto& [companion, skill] : row->battle_unit) {
    // A chief stands there once for each of his skills.
    std::vector<Lineup::Fighter>& fighters = lineup.fighters;
    // Entries for the same companion become one fighter with several skills, in the order of the
    // table. Three entries for one chief thus leave one fighter, which the share below depends on.
    const auto known = std::find_if(fighters.begin(), fighters.end(), [id = companion](const auto& fighter) {
      return fighter.companion == id;
    });
    if (known != fighters.end()) {
      known->skills.push_back(static_cast<int>(skill));
    } else {
      // Taken from the recommended power itself, before the share is applied.
      const int level = levelOf(recommendedPower);
      fighters.push_back(
          {.companion = static_cast<int>(companion), .skills = {static_cast<int>(skill)}, .level = level});
    }
  }
  // Counts fighters after the entries were joined, so this must stay behind the loop. For a power
  // of 10000 a chief alone has 10300, a team 10500, and a team with a resonance 10000 * 1.05 *
  // 0.95 = 9975.
  double share = lineup.fighters.size() == 1 ? kChief : kTeam;
  if (const auto* race = BattleRestrainConfig.find(lineup.resonance); race && race->type != 0)
    share *= kRaceTogether;
  lineup.power = std::llround(static_cast<double>(recommendedPower) * share);
  for (const auto& [talisman, skill] : row->talisman) {
    lineup.talismans.push_back({.id = static_cast<int>(talisman), .skill = static_cast<int>(skill)});
  }
  return lineup;
}

}  // namespace server
