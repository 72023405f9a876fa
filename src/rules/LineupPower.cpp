/*
 * Adds up what a lineup brings and turns it into fight attributes, chances, a power and an
 * initiative. calcLineupPower first works out how much of the need for soldiers is filled, then
 * gathers flat sums and percentages apart from each other. It raises the one by the other, and
 * only then adds equipment and scales by the soldiers. Both sums are keyed by attribute id, so
 * several sources can feed the same attribute.
 */
#include "rules/LineupPower.h"

#include "config/AttCombineAtlasConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BattleRestrainConfig.h"
#include "config/DailyDungeonConfig.h"
#include "config/SlgSoldierConfig.h"
#include "config/TalismanAttrConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "rules/FightPower.h"
#include "rules/Rounding.h"
#include "rules/Soldiers.h"
#include "rules/Technologies.h"
#include "types/AttendantData.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "types/RowKey.h"

namespace {

constexpr double kWhole = 10000;  // percentages are ten-thousandths

void add(FightAttrs& sums, const std::vector<Triple>& attributes) {
  for (const Triple& attribute : attributes) sums[attribute.id] += attribute.amount;
}

/// What the percentages raise.
FightAttrs sumUp(const LineupParts& lineup, std::int64_t soldiers) {
  FightAttrs sums = lineup.player;
  for (const LineupParts::Member& member : lineup.members) {
    for (const auto& [attribute, value] : member.companion->base_attr) {
      sums[attribute] += value * member.factor;
    }
  }
  for (const auto& [tid, level, star] : lineup.talismans) {
    // Without a row for its level, a talisman adds only what its star gives.
    if (const auto* row = TalismanAttrConfig.find(rowKey(tid, 1000, level))) add(sums, row->attr_list);
    add(sums, TalismanExAttrConfig.ex_attr(rowKey(tid, 1000, star)));
  }
  if (lineup.soldiers) {
    for (const Triple& each : SlgSoldierConfig.add_attr(lineup.soldiers->grade)) {
      // Grows with the head count: an amount of 200 with 5000 soldiers adds 100.
      sums[each.id] += each.amount * static_cast<double>(soldiers) / kWhole;
    }
    if (soldiers > 0) add(sums, SlgSoldierConfig.level_attr(lineup.soldiers->grade));
  }
  return sums;
}

FightAttrs percentagesOf(const LineupParts& lineup) {
  FightAttrs sums = strengthOfTechnologies(lineup.technologies);
  for (const auto& [tid, level, star] : lineup.talismans) {
    add(sums, TalismanExAttrConfig.ex_attr_percent(rowKey(tid, 1000, star)));
  }
  for (const int combination : lineup.combinations) add(sums, AttCombineAtlasConfig.attrs_per(combination));
  std::vector<int> own;
  for (const LineupParts::Member& member : lineup.members) {
    if (!member.isLent) own.push_back(member.companion->tid);
  }
  // The offset is added even when nobody resonates and the key is 0; a key without a row adds
  // nothing.
  if (const auto* row = BattleRestrainConfig.find(resonanceOf(own) + lineup.resonances))
    add(sums, row->attr_percent);
  return sums;
}

}  // namespace

LineupPower calcLineupPower(const LineupParts& lineup) {
  const std::int64_t need = calcSoldierNeed(lineup.members);
  const std::int64_t soldiers = lineup.soldiers ? std::min(lineup.soldiers->count, need) : 0;
  double strength = 1;
  // The filled share of the need. With soldiers but no need it is 0, which avoids a division by
  // zero; battles without soldiers keep 1.
  if (lineup.soldiers) strength = need > 0 ? static_cast<double>(soldiers) / static_cast<double>(need) : 0;

  const FightAttrs sums = sumUp(lineup, soldiers);
  const FightAttrs percentages = percentagesOf(lineup);
  const auto raised = [&](int attribute) {
    return valueOf(sums, attribute) * (kWhole + valueOf(percentages, attribute)) / kWhole;
  };
  LineupPower result;
  for (const int attribute : {E_FIGHT_ATTR::HP, E_FIGHT_ATTR::ATK, E_FIGHT_ATTR::DEF, E_FIGHT_ATTR::MDF}) {
    // Equipment comes after the percentages, so they don't raise it, but a lack of soldiers
    // weakens it too: 1000 raised by 1000 ten-thousandths, plus 50, at half strength gives 575.
    result.attributes[attribute] =
        roundUp((raised(attribute) + valueOf(lineup.equipment, attribute)) * strength);
  }
  // Here flat sums and percentages are simply added, and the strength isn't applied.
  for (int attribute = E_FIGHT_ATTR::CRTICAL_RATE; attribute <= E_FIGHT_ATTR::RESIST_LEVEL; ++attribute)
    result.chances[attribute] = valueOf(sums, attribute) + valueOf(percentages, attribute);
  // Reckoned from the rounded attributes, so these must be filled first.
  result.power = calcFightPower(result.attributes);
  result.initiative = static_cast<std::int64_t>(roundUp(raised(E_FIGHT_ATTR::UPPER_HAND)));
  return result;
}

int resonanceOf(const std::vector<int>& companions) {
  std::map<std::int64_t, int> races;
  for (const int companion : companions) {
    if (companion != 0) ++races[BaseAttendantConfig.race(companion)];
  }
  for (const auto& [race, count] : races) {
    // The lowest race id with three or more wins: four of race 2 give 24.
    if (race > 0 && count >= 3) return static_cast<int>(race) * 10 + count;
  }
  return 0;
}

bool takesSoldiers(int lineup) {
  switch (lineup) {
    case E_DEPLOY_TYPE::DEVIL_TOWN:
    case E_DEPLOY_TYPE::BOW:
    case E_DEPLOY_TYPE::BOW_ATK:
    case E_DEPLOY_TYPE::BOW_SS_DEF:
    case E_DEPLOY_TYPE::BOW_SS_ATK:
    case E_DEPLOY_TYPE::LING_SHAN:
      return false;
    default:
      return true;
  }
}

std::int64_t calcSoldierNeed(const std::vector<LineupParts::Member>& members) {
  std::int64_t need = 0;
  for (const LineupParts::Member& member : members) {
    const AttendantData& companion = *member.companion;
    need += calcSoldierMax(companion.tid, companion.level, companion.breach);
  }
  return need;
}

double calcDailyFactor(int dungeon) {
  const auto* row = DailyDungeonConfig.find(dungeon);
  // A multiplier of 15000 becomes 1.5; an unknown dungeon changes nothing.
  return row ? static_cast<double>(row->attr_multi) / kWhole : 1;
}
