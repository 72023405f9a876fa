/*
 * Holds one battle's report and the values that move while it plays. setReport() reads the report
 * and derives the rest from it: the boss flag, both sides' HP and fury, and the two lines of
 * attackers. During the replay onDamage(), setCurFury() and the getNext functions change these
 * values, and events tell the views about HP. The lines point into the companions of `report_`, so
 * a new report must always come with new lines.
 */
#include "plateform/battle/models/BattleDB.h"

#include <algorithm>

#include "BuildSettings.h"
#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/DungeonConfig.h"
#include "engine/Engine.h"
#include "engine/core/Literal.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"
#include "util/PlatformUtil.h"

using engine::Value;

namespace {

constexpr std::size_t kMostHeads = 5;

std::string getReportFile() {
  std::string folder = platform_util::getStorageEx();
  if (!folder.ends_with('/')) folder += '/';
  return folder + "testbattle.elua";
}

void tell(const char* event, SideEnum::Type side) {
  Game->dispatchCustomEvent(event, Value::record({{"side", side}}));
}

}  // namespace

void BattleDB::setReport(const Value& received) {
  // Kept as it came, because regetReport() starts again from it; `report_` is only what was read
  // out of it.
  received_ = received;
  if (isDeveloperBuild()) engine::files().write(getReportFile(), engine::writeLiteral(received));
  report_ = readBattleReport(received);
  isBoss_ = report_.enemy.isBoss();
  for (const SideEnum::Type side : AllSidesTab) {
    // Also empties the line, whose pointers belong to the report that has just been replaced.
    stateOf(side) = {.hp = report_.getTeam(side).hp, .fury = report_.getTeam(side).fury, .next = {}};
  }
  lineUp();
  // Told last, so that listeners find both sides complete.
  for (const SideEnum::Type side : AllSidesTab) tell(BattleEvent::BATTLE_HP_EVENT, side);
  // Counts only a victory that the player has won as the attacker; a defence, a defeat or somebody
  // else's battle gives -1.
  const bool hasBeaten = report_.isWon && getMyRolePlay() == BatRolePlay::ATK;
  Game->dungeonCom->setDupIdFinishClose(hasBeaten ? report_.scene_id : -1);
}

void BattleDB::readReportFile() {
  const auto text = engine::files().read(getReportFile());
  const auto report = text ? engine::readLiteral(*text) : std::nullopt;
  if (report) {
    setReport(*report);
  } else {
    // A missing and an unreadable file both end here, and the battle loaded before stays.
    engine::printError("there is no battle report in %s", getReportFile());
  }
}

void BattleDB::lineUp() {
  constexpr std::size_t kShown = 2;
  for (const BattleRound& round : report_.rounds) {
    // At most the first two attacks of a round count: of three entries the third is passed over,
    // and the two may fall to different sides.
    for (std::size_t i = 0; i < std::min(kShown, round.dam_settle.size()); ++i) {
      const BattleAttack& attack = round.dam_settle[i];
      const BattleAttendant* attacker = report_.getTeam(attack.attend_part).findAttendant(attack.atd_id);
      if (attacker) {
        stateOf(attack.attend_part).next.push_back(attacker);
      } else {
        // Left out of the line, so that null from getNextEnemy() can only mean that the line is
        // empty.
        engine::printError("battle %d: companion %d attacks and isn't there", report_.id, attack.atd_id);
      }
    }
  }
}

// --- the report ---

int BattleDB::getDungeonType() const {
  const auto* scene = DungeonConfig.find(report_.scene_id);
  return scene ? static_cast<int>(scene->type) : 0;
}

BatRolePlay BattleDB::getMyRolePlay() const {
  const auto isMe = [](const BattleTeam& team) {
    // An NPC is ruled out before the ids are compared, so its id can't be mistaken for the
    // player's.
    return !team.isNPC() && Game->playerDB->isPlayerSelf(team.attend_id);
  };
  if (isMe(report_.me)) return BatRolePlay::ATK;
  return isMe(report_.enemy) ? BatRolePlay::DEF : BatRolePlay::OTHER;
}

bool BattleDB::checkHasAtkAttendant() const {
  return std::ranges::any_of(report_.me.attendants, [](const BattleAttendant& companion) {
    const auto* row = BaseAttendantConfig.find(companion.atd_tid);
    return row && (row->type == 1 || row->type == 2);
  });
}

const std::vector<int>& BattleDB::getEnemyBossSkillList() const {
  // Static, because a reference to it is returned.
  static const std::vector<int> kNone;
  return isBoss_ && !report_.enemy.attendants.empty() ? report_.enemy.attendants.front().skill_id : kNone;
}

// A boss with one companion and three skills has three cards; with seven skills it has five.
int BattleDB::getHeadNum(SideEnum::Type side) const {
  const bool showsSkills = side == SideEnum::ENEMY && isBoss_;
  const std::size_t count = showsSkills ? getEnemyBossSkillList().size() : getTeam(side).attendants.size();
  return static_cast<int>(std::min(count, kMostHeads));
}

std::vector<std::string> BattleDB::getAllAtdSpine() const {
  std::vector<std::string> paths;
  // Skips paths that are listed already, so companions who share a skeleton add it once.
  const auto add = [&paths](std::string path) {
    if (std::ranges::find(paths, path) == paths.end()) paths.push_back(std::move(path));
  };
  for (const SideEnum::Type side : AllSidesTab) {
    for (const BattleAttendant& companion : getTeam(side).attendants) add(companion.getSpinePath());
  }
  for (const SideEnum::Type side : AllSidesTab) add(getTeam(side).getLeadPath());
  return paths;
}

// --- HP and fury ---

void BattleDB::onDamage(const BattleDamage& damage) {
  // stateOf() takes whatever isn't ENEMY for side A, which would lose HP here without this line.
  if (damage.damage_part == SideEnum::NONE) return;
  const bool heals = damage.damage_type == DamageType::ADD_HP;
  // With 300 HP left, a hit of 500 gives -200, which setCurHP() turns into 0. The event follows,
  // so that listeners read the new value.
  setCurHP(damage.damage_part, getCurHP(damage.damage_part) + (heals ? damage.damage : -damage.damage));
  tell(BattleEvent::BATTLE_HP_EVENT, damage.damage_part);
  if (damage.isCritical()) tell(BattleEvent::BATTLE_CRIT_EVENT, damage.damage_part);
}

void BattleDB::setCurHP(SideEnum::Type side, std::int64_t hp) {
  stateOf(side).hp = std::max<std::int64_t>(hp, 0);
}

double BattleDB::getHPPercent(SideEnum::Type side) const {
  const std::int64_t full = getTeam(side).max_hp;
  // A maximum of 0 gives 0 and no division by zero. After healing, 1200 of 1000 gives 120.
  return full > 0 ? static_cast<double>(getCurHP(side)) * 100 / static_cast<double>(full) : 0;
}

void BattleDB::setCurFury(SideEnum::Type side, std::int64_t fury) {
  stateOf(side).fury = std::max<std::int64_t>(fury, 0);
}

double BattleDB::getFuryPercent(SideEnum::Type side) const {
  const std::int64_t full = getTeam(side).max_fury;
  return full > 0 ? std::min(static_cast<double>(stateOf(side).fury) / static_cast<double>(full), 1.0) : 0;
}

// --- who is next ---

const BattleAttendant* BattleDB::getNextEnemy() {
  if (enemy_.next.empty()) return nullptr;
  const BattleAttendant* const next = enemy_.next.front();
  enemy_.next.pop_front();
  return next;
}

int BattleDB::getNextOutAAtdInfo(std::optional<int> previous) {
  // The line of attackers goes first, whatever `previous` says.
  if (!me_.next.empty()) {
    const int next = me_.next.front()->atd_tid;
    me_.next.pop_front();
    return next;
  }
  const auto& companions = report_.me.attendants;
  if (companions.empty()) return 0;
  if (!previous) return companions.front().atd_tid;
  const auto found = std::ranges::find(companions, *previous, &BattleAttendant::atd_tid);
  if (found == companions.end()) return 0;
  // Past the last one it begins again. With the companions 11, 12 and 13, 12 is followed by 13 and
  // 13 by 11; an unknown 20 has already given 0.
  return (found + 1 == companions.end() ? companions.front() : found[1]).atd_tid;
}
