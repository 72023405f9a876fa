/*
 * Works out how strong a player's lineups are and keeps his power in step with his main one.
 * strengthOf() gathers the parts that count and leaves the arithmetic to calcLineupPower().
 * updatePower() grants just the difference from the power it noted last, so what the player has
 * from elsewhere survives, and extraPowerOf() subtracts the same noted figure to find that rest.
 */
#include "server/fight/Strength.h"

#include <optional>

#include "rules/LineupPower.h"
#include "server/Companions.h"
#include "server/Equipment.h"
#include "server/HomeCity.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "server/Troops.h"
#include "types/AttrType.h"

namespace server {
namespace {

/// That of his main lineup, when it was last worked out.
struct KnownPower {
  // Empty until updatePower() has run, which is not the same as a power of 0.
  std::optional<std::int64_t> power;
};
KEPT(KnownPower, power)

std::int64_t powerOf(const Player& player) {
  return player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
}

}  // namespace

LineupParts basicsOf(Player& player) {
  const auto& combinations = player.of<Companions>().combinations;
  LineupParts parts{.technologies = player.of<HomeCity>().technologies,
                    .combinations = {combinations.begin(), combinations.end()}};
  for (int attribute = E_FIGHT_ATTR::HP; attribute <= E_FIGHT_ATTR::RESIST_LEVEL; ++attribute) {
    parts.player[attribute] = static_cast<double>(player.has(E_ROLE_ATTR_TYPE::FIGHT, attribute));
  }
  return parts;
}

int resonancesFor(const StoredLineup& lineup) {
  constexpr int kTwiceAsStrong = 100;
  return !lineup.isTroop && lineup.kind == E_DEPLOY_TYPE::MONSTER_DUP ? kTwiceAsStrong : 0;
}

LineupPower strengthOf(Player& player, const StoredLineup& lineup, const AttendantData* lent) {
  constexpr int kDungeons = 100;
  LineupParts parts = basicsOf(player);
  parts.equipment = equipmentOf(player);
  parts.resonances = resonancesFor(lineup);
  // Kind 305 takes the factor for 3, as the division drops the rest.
  const double factor = lineup.kind < kDungeons ? 1 : calcDailyFactor(lineup.kind / kDungeons);
  for (const int tid : lineup.companions) {
    if (const AttendantData* companion = findCompanion(player, tid))
      parts.members.push_back({companion, factor});
  }
  if (lent) parts.members.push_back({.companion = lent, .isLent = true});
  const auto& talismans = player.of<Talismans>().owned;
  for (const std::int64_t id : lineup.talismans) {
    const auto found = talismans.find(id);
    // A talisman that the player doesn't own counts for nothing, as does a companion who isn't
    // found.
    if (found == talismans.end()) continue;
    parts.talismans.push_back({found->second.tid, found->second.level, found->second.star});
  }
  if (lineup.isTroop) {
    parts.soldiers = {soldiersIn(player, lineup.kind).num, soldierGradeOf(player)};
  } else if (takesSoldiers(lineup.kind) && !parts.members.empty()) {
    // Before he has anybody to lead them, a player is as strong as he is himself.
    parts.soldiers = {soldiersOf(player), soldierGradeOf(player)};
  }
  return calcLineupPower(parts);
}

std::int64_t extraPowerOf(Player& player) {
  const std::optional<std::int64_t> known = player.of<KnownPower>().power;
  return powerOf(player) - (known ? *known : strengthOf(player, findLineup(player)).power);
}

void updatePower(Player& player) {
  const std::int64_t now = strengthOf(player, findLineup(player)).power;
  std::optional<std::int64_t>& known = player.of<KnownPower>().power;
  // With 500 noted and 650 now, 150 is granted. With nothing noted, a player who has power is
  // taken to have this lineup's part in it already and gets nothing; one without power gets the
  // whole.
  const std::int64_t rise = now - known.value_or(powerOf(player) > 0 ? now : 0);
  // Noted before the early return, or a first call without a rise would leave it empty.
  known = now;
  if (rise == 0) return;
  player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, static_cast<double>(rise)}},
               E_SOURCE::FIGHT_CHANGE);
}

}  // namespace server
