#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"
#include "plateform/battle/models/BattleUtil.h"
#include "types/Triple.h"

// A battle as the server has computed it. The client only shows it.

struct BuffStep {
  int buff_tid = 0;  // of `BuffConfig`
  SideEnum::Type buff_part = SideEnum::NONE;
  int op = 0;                           // a `BuffOp`
  int damage_type = BuffHpKind::Other;  // a `BuffHpKind`
  std::int64_t damage = 0;
  std::int64_t absorb = 0;                 // kept off by a shield
  int last_round = 0;                      // how many more rounds it lasts
  std::optional<std::int64_t> new_uphand;  // the side's first-attack value from now on
};

struct BattleDamage {
  SideEnum::Type damage_part = SideEnum::NONE;  // whose HP changes
  int damage_type = DamageType::HURT_HP;
  std::int64_t damage = 0;
  int damage_res = DamageResult::NORMAL;
  std::int64_t absorb = 0;
  int retraint = 0;  // 1 or 2: one race is strong or weak against the other
  std::vector<BuffStep> sin_buff_settle;

  bool isCritical() const {
    return damage_res == DamageResult::CRIT || damage_res == DamageResult::CRIT_BLOCK;
  }
  bool isDodged() const { return damage_res == DamageResult::DODGE || damage_res == DamageResult::STEALTH; }
};

struct FuryChange {
  SideEnum::Type change_part = SideEnum::NONE;
  std::int64_t value = 0;  // from now on
};

struct BattleAttack {
  SideEnum::Type attend_part = SideEnum::NONE;  // who attacks
  int atd_id = 0;                               // with which companion
  int skill_id = 0;                             // 0: only the leader and the talismans act in this turn
  SideEnum::Type suffer_part = SideEnum::NONE;  // who is meant; none leaves it to the attacker
  int ori_skillid = 0;                          // the card that a boss plays; 0 is that of the skill
  std::vector<BattleDamage> dam_list;           // one for each hurt of the skill's timeline
  std::vector<FuryChange> fury_change;
  std::vector<BuffStep> pre_buff_settle;  // when the skill starts
  std::vector<BuffStep> buff_settle;      // when the attack is over

  // --- what follows, in this order; only a companion's own attack has any ---
  std::vector<BattleAttack> multi_skill;
  std::vector<BattleAttack> double_dam;
  std::vector<BattleAttack> lead_ack;
  std::vector<BattleAttack> talisman_settle;
};

struct BattleRound {
  std::vector<BuffStep> buff_settle;     // when it begins
  std::vector<BattleAttack> dam_settle;  // the first two are shown
};

struct BattleAttendant {
  int atd_tid = 0;  // of `BaseAttendantConfig`, once on a side
  int skin_id = 0;  // 0 for its own look
  std::vector<int> skill_id;
  int lv = 0;
  int breach = 0;

  /// The model that it looks like, and the path of its skeleton.
  int getModel() const;
  std::string getSpinePath() const;
};

struct BattleTalisman {
  int tal_tid = 0;  // of `BaseTalismanConfig`
  bool isMain = false;
  int step = 0;
  int skill_id = 0;
};

/// One side with all that fights on it.
struct BattleTeam {
  int type = BatAttendType::PLAYER;
  engine::Value attend_id;  // the player, or the row of `MonsterConfig`
  std::string attend_name;
  int dh = 0;                 // the rank that colours the name, 0 for none
  std::int64_t priority = 0;  // the first-attack value
  int lead = 0;               // the leader's model
  std::int64_t hp = 0;
  std::int64_t max_hp = 0;
  std::int64_t fury = 0;
  std::int64_t max_fury = 0;
  std::int64_t force = 0;
  std::vector<BattleAttendant> attendants;
  std::vector<BattleTalisman> talismans;

  bool isNPC() const { return type == BatAttendType::NPC; }
  bool isBoss() const;
  /// Null when there is none.
  const BattleAttendant* findAttendant(int companion) const;
  const BattleTalisman* getMainTalisman() const;
  std::string getLeadPath() const;
};

/// A companion that the battle has taught something.
struct AttExpChange {
  int att_id = 0;
  int lv = 0;
  std::int64_t old_exp = 0;
  std::int64_t add_exp = 0;
};

using BattleParams = std::map<std::string, std::string, std::less<>>;
/// From "key=value;key=value".
BattleParams paramSplit(std::string_view text);

struct BattleReport {
  std::int64_t id = BatSceneID::DFT;
  int scene_id = BatSceneID::DFT;  // of `DungeonConfig`
  bool isWon = false;              // by side A
  std::vector<Triple> award;
  BattleParams param;
  std::vector<AttExpChange> att_exp_changes;
  bool isQuick = false;  // the challenger asked to skip it
  BattleTeam me;         // side A
  BattleTeam enemy;      // side B
  std::vector<BattleRound> rounds;

  const BattleTeam& getTeam(SideEnum::Type side) const { return side == SideEnum::ENEMY ? enemy : me; }
};
BattleReport readBattleReport(const engine::Value& received);
/// Of all attacks, each once.
std::set<int> getAllSkills(const BattleReport& report);
