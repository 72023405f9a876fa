/*
 * Turns sides, lineups and buff changes into the records of a fight's report. The functions only
 * read what they are given, so each record shows the state at the moment of the call, and the
 * caller has to pick that moment.
 */
#include "server/fight/Report.h"

#include <cmath>

using engine::Value;

namespace server {

Value describeSide(const Side& side) {
  const Lineup& lineup = side.lineup;
  return Value::record({{"type", lineup.kind},
                        {"attend_id", lineup.id},
                        {"attend_name", lineup.name},
                        {"dh", lineup.rank},
                        {"priority", side.initiative()},
                        {"lead", lineup.leader},
                        {"hp", side.hp},
                        {"max_hp", side.maxHp},
                        {"fury", side.fury},
                        {"max_fury", lineup.talismans.empty() ? 0 : Side::kFullFury},
                        {"force", lineup.power}});
}

Value listFighters(const Lineup& lineup) {
  Value::List list;
  for (const Lineup::Fighter& fighter : lineup.fighters) {
    list.push_back(Value::record({{"atd_tid", fighter.companion},
                                  {"skin_id", fighter.skin},
                                  {"skill_id", Value::List(fighter.skills.begin(), fighter.skills.end())},
                                  {"lv", fighter.level},
                                  {"breach", fighter.breach}}));
  }
  return list;
}

Value listTalismans(const Lineup& lineup) {
  Value::List list;
  for (const Lineup::Talisman& talisman : lineup.talismans) {
    list.push_back(Value::record({{"tal_tid", talisman.id},
                                  {"master", list.empty() ? 0 : 1},
                                  {"step", talisman.step},
                                  {"skill_id", talisman.skill}}));
  }
  return list;
}

Value describe(const BuffStep& step, const Side& side) {
  // Looks at the side as it is now, so a buff must be given, counted down or dropped before it is
  // described. A dropped one isn't found and has 0 rounds left.
  const auto found = side.buffs.find(step.buff);
  Value::Record record{{"buff_tid", step.buff},
                       {"buff_part", side.number},
                       {"op", step.op},
                       {"damage_type", step.hpChange == 0  ? BuffHpKind::Other
                                       : step.hpChange < 0 ? BuffHpKind::HurtHP
                                                           : BuffHpKind::AddHP},
                       {"damage", std::abs(step.hpChange)},
                       {"last_round", found == side.buffs.end() ? 0 : found->second.left}};
  // Buffs that change the initiative also tell the side's new total, summed up after the change.
  if (ruleOf(step.buff).initiative != 0) {
    record["param"] = "uphand_change=" + std::to_string(side.initiative());
  }
  return record;
}

}  // namespace server
