#include "server/fight/Strength.h"

#include <cmath>
#include <map>
#include <optional>

#include "config/BaseAttendantConfig.h"
#include "config/BattleRestrainConfig.h"
#include "config/FightPower.h"
#include "config/TalismanAttrConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "server/Companions.h"
#include "server/Equipment.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Talismans.h"
#include "types/AttrType.h"

namespace server {
namespace {

void add(FightAttrs& sums, const std::vector<Triple>& attributes) {
  for (const Triple& attribute : attributes) sums[attribute.id] += attribute.amount;
}

}  // namespace

Strength strengthOf(Player& player, const StoredLineup& lineup) {
  FightAttrs flat;
  FightAttrs percent;  // in ten-thousandths
  for (const int attribute : {E_FIGHT_ATTR::HP, E_FIGHT_ATTR::ATK, E_FIGHT_ATTR::DEF, E_FIGHT_ATTR::MDF,
                              E_FIGHT_ATTR::UPPER_HAND}) {
    flat[attribute] = static_cast<double>(player.has(E_ROLE_ATTR_TYPE::FIGHT, attribute));
  }
  for (const int tid : lineup.companions) {
    const AttendantData* companion = findCompanion(player, tid);
    if (!companion) continue;
    for (const auto& [attribute, value] : companion->base_attr) flat[attribute] += value;
  }
  const auto& owned = player.of<Talismans>().owned;
  for (const std::int64_t id : lineup.talismans) {
    const auto talisman = owned.find(id);
    if (talisman == owned.end()) continue;
    const auto& [tid, star, level, exp, isLocked] = talisman->second;
    add(flat, TalismanAttrConfig.attr_list(tid * 1000 + level));
    add(flat, TalismanExAttrConfig.ex_attr(tid * 1000 + star));
    add(percent, TalismanExAttrConfig.ex_attr_percent(tid * 1000 + star));
  }
  add(percent, BattleRestrainConfig.attr_percent(resonanceOf(lineup.companions)));

  constexpr double kWhole = 10000;
  constexpr double kNoise = 1e-6;  // of the last bits, which would round up
  const FightAttrs equipment = equipmentOf(player);
  FightAttrs total;
  for (const auto& [attribute, value] : flat) {
    const double raised = value * (kWhole + valueOf(percent, attribute)) / kWhole;
    total[attribute] = std::ceil(raised + valueOf(equipment, attribute) - kNoise);
  }
  return {calcFightPower(total), static_cast<int>(valueOf(total, E_FIGHT_ATTR::UPPER_HAND))};
}

int resonanceOf(const std::vector<int>& companions) {
  std::map<std::int64_t, int> races;
  for (const int companion : companions) ++races[BaseAttendantConfig.race(companion)];
  for (const auto& [race, count] : races) {
    if (race > 0 && count >= 3) return static_cast<int>(race) * 10 + count;
  }
  return 0;
}

void updatePower(Player& player) {
  struct Known {
    std::optional<std::int64_t> power;
  };
  const std::int64_t now = strengthOf(player, findLineup(player)).power;
  const bool hasSome = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER) > 0;
  std::optional<std::int64_t>& known = player.of<Known>().power;
  const std::int64_t rise = now - known.value_or(hasSome ? now : 0);
  known = now;
  if (rise == 0) return;
  player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, static_cast<double>(rise)}});
}

}  // namespace server
