#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "types/Triple.h"
#include "ui/slg/WorldUnit.h"

struct EnemyLineup;

// Reports from the world map, as the server keeps them. The client asks for them each time.

/// What a scout has seen.
struct SlgSpyReportData {
  WorldUnit unit_info;
  std::string league_name;  // of whoever holds it; empty for none
  double time = 0;
  std::vector<std::string> guider_info;          // who defends it
  std::vector<Triple> resource_info;             // what is there to be had
  std::shared_ptr<const EnemyLineup> def_queue;  // the players' team that an attacker meets first, or null
};
SlgSpyReportData readSpyReport(const engine::Value& reply);

/// How a team has fared, as one of both sides reads of it.
struct SlgWarReportData {
  struct Side {
    WorldUnit unit;
    std::shared_ptr<const EnemyLineup> team;  // null for guards
    std::int64_t prosperity = 0;              // gained by the attacker, lost by the defender
    std::int64_t soldier_dec = 0;
    std::int64_t bat_recover = 0;
    std::int64_t revover_tech = 0;
  };
  Side ack;
  Side def;
  bool isAttacker = false;  // the reader
  bool isAttackWon = false;
  double time = 0;
  std::int64_t batt_replay_id = 0;  // 0 when nobody was there to fight with
  std::vector<Triple> awards;       // what has changed hands, or was found

  const Side& getOther() const { return isAttacker ? def : ack; }
  bool isWon() const { return isAttacker == isAttackWon; }
};
SlgWarReportData readWarReport(const engine::Value& reply);
