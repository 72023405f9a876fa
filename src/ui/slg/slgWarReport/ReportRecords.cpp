/*
 * Turns the server's replies about scouting and battles into plain records that the report screens
 * can keep. Both readers pass units to readWorldUnit and teams to readTeam, which gives null for a
 * side without a team.
 */
#include "ui/slg/slgWarReport/ReportRecords.h"

#include "engine/core/Value.h"
#include "types/AttrType.h"
#include "ui/deploy/EnemyLineup.h"

using engine::Value;

namespace {

/// Only the first team of a side shows.
std::shared_ptr<const EnemyLineup> readTeam(const Value& queue) {
  // The check comes first because an empty queue has no entry 0 to read.
  return queue.items().empty() ? nullptr : std::make_shared<EnemyLineup>(enemyTeam(queue[0]));
}

}  // namespace

SlgSpyReportData readSpyReport(const Value& reply) {
  SlgSpyReportData report{.unit_info = readWorldUnit(reply["unit_info"]),
                          .league_name = reply["league_name"].toText(),
                          .time = reply["time"].toReal(),
                          .def_queue = readTeam(reply["def_queue"])};
  for (const Value& defender : reply["guider_info"].items()) {
    report.guider_info.push_back(defender["name"].toText());
  }
  for (const Value& stock : reply["resource_info"].items()) {
    // The reply gives just an id and a number, so the type that a Triple needs is filled in here.
    report.resource_info.push_back(
        {E_ROLE_ATTR_TYPE::RESOURCE, stock["id"].toInt<int>(), stock["num"].toReal()});
  }
  return report;
}

// Both sides fill the same Side, but prosperity is read from a gain for the attacker and from a
// loss for the defender. A flag is set at exactly 1. With bat_report_part 0 and bat_result 0 both
// flags are false and equal, so isWon() is true for the defender.
SlgWarReportData readWarReport(const Value& reply) {
  constexpr int kYes = 1;
  return {.ack = {.unit = readWorldUnit(reply["ack_unit"]),
                  .team = readTeam(reply["ack_queue"]),
                  .prosperity = reply["ack_prosperity_add"].toInt(),
                  .soldier_dec = reply["ack_soldier_dec"].toInt(),
                  .bat_recover = reply["ack_bat_recover"].toInt(),
                  .revover_tech = reply["ack_revover_tech"].toInt()},
          .def = {.unit = readWorldUnit(reply["def_unit"]),
                  .team = readTeam(reply["def_queue"]),
                  .prosperity = reply["def_prosperity_dec"].toInt(),
                  .soldier_dec = reply["def_soldier_dec"].toInt(),
                  .bat_recover = reply["def_bat_recover"].toInt(),
                  .revover_tech = reply["def_revover_tech"].toInt()},
          .isAttacker = reply["bat_report_part"].toInt() == kYes,
          .isAttackWon = reply["bat_result"].toInt() == kYes,
          .time = reply["time"].toReal(),
          .batt_replay_id = reply["batt_replay_id"].toInt(),
          .awards = gainsOf(reply["awards"])};
}
