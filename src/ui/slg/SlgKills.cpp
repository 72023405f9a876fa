/*
 * Judges a monster by its config row and by the player's progress, a set of beaten rows and one
 * level, which readKills replaces as a whole.
 */
#include "ui/slg/SlgKills.h"

#include "config/WorldMonsterConfig.h"
#include "engine/core/Value.h"
#include "types/SlgType.h"

bool SlgKills::checkCanAckMon(int monster) const {
  const auto* row = WorldMonsterConfig.find(monster);
  if (!row) return false;
  // With level_ at 4, rows up to level 5 pass; treasure monsters pass at any level.
  return row->type == SLG_MON_TYPE::TreasureMon || row->lv <= getCanAckMaxMonsterLv();
}

bool SlgKills::checkMonCanFirstKill(int monster) const {
  const auto* row = WorldMonsterConfig.find(monster);
  if (!row || row->type == SLG_MON_TYPE::TreasureMon || row->type == SLG_MON_TYPE::Locate) return false;
  return checkCanAckMon(monster) && !killed_.contains(monster);
}

void SlgKills::clearKills() {
  killed_.clear();
  level_ = 0;
}

void SlgKills::readKills(const engine::Value& data) {
  clearKills();
  for (const engine::Value& monster : data["kill_ids"].items()) killed_.insert(monster.toInt<int>());
  level_ = data["lv"].toInt<int>();
}
