/*
 * Turns configuration rows and server records into one EnemyLineup, whatever kind of enemy it is.
 * Stages and the units of the world map find a monster's row and pass through enemyOfMonster();
 * players and their teams share readMembers(), whose ids then give the resonance. Optional fields
 * stay empty where there is nothing to tell, so a reader must check power and halo before using
 * them.
 */
#include "ui/deploy/EnemyLineup.h"

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "config/SystemParamConfig.h"
#include "config/WorldFairyLandRoundConfig.h"
#include "config/WorldMap.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "engine/core/Value.h"
#include "types/SlgType.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

namespace {

/// The id of a row of `BattleRestrainConfig`: the race, and how many there are of it.
RaceCounts countsOf(std::int64_t resonance) {
  // The tens are the race and the last digit is the count: 34 means four of race 3. Race 0 stands
  // for no resonance and gets a fixed 3, the same number that HaloUI subtracts. A race beyond the
  // array leaves the counts at zero.
  const auto race = static_cast<std::size_t>(resonance / 10);
  RaceCounts counts{};
  if (race < counts.size()) counts[race] = race == 0 ? 3 : static_cast<int>(resonance % 10);
  return counts;
}

EnemyLineup enemyOfMonster(const MonsterConfigRow& row, std::int64_t power) {
  EnemyLineup enemy{.name = row.name,
                    .figure = MonsterConfig.spine_ani(row.id),
                    .power = power,
                    .uphand = row.uphand,
                    .halo = countsOf(row.restrain_id),
                    .soldier_num = row.soldier.empty() ? 0 : row.soldier.front().second,
                    .dam_level = row.dam_level,
                    .resist_level = row.resist_level};
  for (const auto& [unit, skill] : row.battle_unit) {
    enemy.fighters.push_back({.skill = static_cast<int>(skill)});
  }
  for (const auto& [tid, skill] : row.talisman) {
    TalismanData talisman = TalismanDB::parseTalismanData(static_cast<int>(tid));
    // The row's own skill replaces the one that the parsed talisman brought along.
    talisman.skill = static_cast<int>(skill);
    enemy.talismans.push_back({.talisman = std::move(talisman), .showsSkill = true});
  }
  return enemy;
}

/// The companions and talismans of a player. Gives who they are.
std::vector<int> readMembers(EnemyLineup& enemy, const Value& record) {
  std::vector<int> companions;
  for (const Value& entry : record["att_queue"].items()) {
    const int tid = entry["att_id"].toInt<int>();
    // Empty places are kept, with id 0 and a null companion, so that the order of the fighters
    // still matches their places.
    companions.push_back(tid);
    enemy.fighters.push_back({.companion = tid == 0
                                               ? nullptr
                                               : getAttendantInitDataByTid(tid, entry["lv"].toInt<int>(1),
                                                                           entry["star"].toInt<int>(1),
                                                                           entry["breach"].toInt<int>(1))});
  }
  for (const Value& entry : record["tal_info"].items()) {
    enemy.talismans.push_back(
        {.talisman = TalismanDB::parseTalismanData(entry["tid"].toInt<int>(), entry["level"].toInt<int>(),
                                                   entry["star"].toInt<int>(1))});
  }
  return companions;
}

}  // namespace

EnemyLineup enemyOfStage(int stage, int monster, bool isPlayerFigure) {
  const auto* row = MonsterConfig.find(monster);
  // An unknown monster gives an empty lineup, with no name, fighters or power.
  if (!row) return {};
  // The power belongs to the stage, so the same monster can be announced with different ones.
  EnemyLineup enemy = enemyOfMonster(*row, DungeonConfig.commend_power(stage));
  // Here spine_ani is read as a number and looked up as a player's figure; text that doesn't start
  // with a number counts as 0.
  if (isPlayerFigure) enemy.figure = PlayerDB::getFigureSpine(std::atoi(row->spine_ani.c_str()));
  return enemy;
}

EnemyLineup enemyOfStage(int stage) {
  return enemyOfStage(stage, static_cast<int>(DungeonConfig.monster_id(stage)));
}

// Each kind finds its monster and its recommended power in its own table. The result is empty if
// the cave's round or the monster's row isn't found.
std::optional<EnemyLineup> getUnitDefTeamInfo(int unit, int id) {
  std::int64_t monster = 0;
  std::int64_t power = 0;
  if (unit == SLG_UNIT_TYPE::Monster) {
    monster = DungeonConfig.monster_id(WorldMonsterConfig.dup_id(id));
    power = WorldMonsterConfig.recom_power(id);
  } else if (unit == SLG_UNIT_TYPE::Mine) {
    monster = DungeonConfig.monster_id(WorldMineConfig.dup_id(id));
    power = WorldMineConfig.recom_power(id);
  } else if (unit == SLG_UNIT_TYPE::Cave) {
    // The last digit of the id picks the cave within the current turn: 47 asks for 7.
    const auto* round = findCaveRound(Game->slgCom->getCaveTurn(), id % 10);
    if (!round) return {};
    monster = round->monster_id;
    power = round->commend_power;
  }
  const auto* row = MonsterConfig.find(monster);
  return row ? std::optional(enemyOfMonster(*row, power)) : std::nullopt;
}

EnemyLineup enemyPlayer(const Value& record) {
  // Records of the ladder are recognised by their "force" field, and they name the figure and the
  // power differently from the others.
  const bool isLadder = record.has("force");
  EnemyLineup enemy{
      .name = record["nick"].toText(),
      .nameColor = PlayerDB::getDHNameColor(record["dh"].toInt<int>(), true),
      .figure = PlayerDB::getFigureSpine(record[isLadder ? "dust" : "bust"].toInt<int>(),
                                         record["skin_id"].toInt<int>()),
      .uphand = record["uphand"].toInt(),
  };
  const std::int64_t power = record[isLadder ? "force" : "power"].toInt();
  // The ladder's power is taken even when it is 0. Elsewhere a 0 or a missing value leaves the
  // power unset.
  if (isLadder || power > 0) enemy.power = power;

  const std::vector<int> companions = readMembers(enemy, record);
  constexpr std::int64_t kFar = 9999;
  // The resonance is told once beat_dup reaches the parameter: with a parameter of 300, 299 hides
  // it and 300 shows it. A record without beat_dup counts as 9999.
  const bool isHaloKnown = SystemParamConfig.value(80).toInt() <= record["beat_dup"].toInt(kFar);
  if (isHaloKnown) enemy.halo = DeployDB::getHaloList(companions);
  return enemy;
}

EnemyLineup enemyTeam(const Value& record) {
  EnemyLineup enemy{.name = record["name"].toText(),
                    .power = record["power"].toInt(),
                    .soldier_num = record["soldier_num"].toInt(),
                    .dam_level = record["dam_level"].toInt(),
                    .resist_level = record["resist_level"].toInt()};
  const std::vector<int> companions = readMembers(enemy, record);
  // For teams the record itself says whether the resonance is open; otherwise halo stays empty.
  if (record["restain_open"].toInt() > 0) enemy.halo = DeployDB::getHaloList(companions);
  return enemy;
}
