/*
 * Builds a battle report from small records: a team and two companions for each side, then rounds
 * of attacks. The numbers agree with each other, and the caller's changes are laid over the
 * finished report.
 */
#include "support/SampleBattle.h"

using engine::Value;

namespace {

enum Side { kMe = 1, kEnemy = 2 };

Value makeTeam(Value uid, const char* name) {
  return Value::record({{"type", 1},
                        {"attend_id", std::move(uid)},
                        {"attend_name", name},
                        {"priority", 120},
                        {"hp", 1000},
                        {"max_hp", 1000},
                        {"fury", 0},
                        {"max_fury", 100}});
}

Value makeCompanion(int companion, int skill) {
  return Value::record(
      {{"atd_tid", companion}, {"skill_id", Value::list({skill})}, {"lv", 30}, {"breach", 2}});
}

Value makeAttack(Side side, int companion, int skill, int damage) {
  // The struck side follows from the striking one: for kMe, attend_part is 1, while suffer_part
  // and damage_part are 2.
  const Side other = side == kMe ? kEnemy : kMe;
  const Value blow = Value::record(
      {{"damage_part", other}, {"damage_type", 1}, {"damage", damage}, {"damage_res", 1}, {"absorb", 0}});
  return Value::record({{"attend_part", side},
                        {"atd_id", companion},
                        {"skill_id", skill},
                        {"suffer_part", other},
                        {"dam_list", Value::list({blow})}});
}

}  // namespace

Value sampleBattle(const Value::Record& changes) {
  // Both sides strike in the first round and only kMe in the second. The enemy loses 400 + 600 =
  // 1000, all its hp, while kMe keeps 1000 - 300 = 700, which matches result 1.
  const Value first = Value::record({{"dam_settle", Value::list({makeAttack(kMe, 2102, 210200, 400),
                                                                 makeAttack(kEnemy, 2105, 210500, 300)})}});
  const Value second = Value::record({{"dam_settle", Value::list({makeAttack(kMe, 2103, 210300, 600)})}});
  Value report =
      Value::record({{"result", 1},
                     {"a_bat_info", makeTeam(1, "墨姬")},
                     {"b_bat_info", makeTeam(-2, "沈听澜")},
                     {"a_atd_info", Value::list({makeCompanion(2102, 210200), makeCompanion(2103, 210300)})},
                     {"b_atd_info", Value::list({makeCompanion(2105, 210500), makeCompanion(2106, 210600)})},
                     {"round_info", Value::list({first, second})}});
  // Whole top-level fields are replaced and nothing is recalculated, so a changed result leaves
  // the rounds as they were.
  for (const auto& [field, value] : changes) report.set(field, value);
  return report;
}
