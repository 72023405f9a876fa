#include "server/fight/Strike.h"

#include <algorithm>
#include <cmath>

#include "config/BattleRestrainConfig.h"
#include "config/BuffConfig.h"
#include "engine/core/Random.h"
#include "server/fight/Report.h"
#include "server/fight/SkillEffect.h"

using engine::Value;

namespace server {
namespace {

bool happens(double chance, engine::Random& random) { return random.real(0, 1) < chance; }

/// How much more a lineup deals because its races stand together. In full it would decide most fights alone.
double resonanceOf(const Lineup& own, const Lineup& other) {
  const auto* ownRow = BattleRestrainConfig.find(own.resonance);
  const auto* otherRow = BattleRestrainConfig.find(other.resonance);
  if (!ownRow || !otherRow) return 0;
  const auto restrains = [](const BattleRestrainConfigRow& row, const BattleRestrainConfigRow& against) {
    return row.type != 0 && (against.type == 0 || against.type == row.r_type);
  };
  constexpr double kWhole = 10000;
  constexpr double kWeight = 0.5;
  const std::int64_t more = restrains(*ownRow, *otherRow) ? ownRow->restain : 0;
  const std::int64_t less = restrains(*otherRow, *ownRow) ? otherRow->be_restain : 0;
  return static_cast<double>(more - less) / kWhole * kWeight;
}

Value::Record damageRecord(const Side& side, DamageType::Type type, std::int64_t amount,
                           DamageResult::Type result) {
  return {{"damage_part", side.number}, {"damage_type", type}, {"damage", amount}, {"damage_res", result}};
}

Value::Record heal(Side& side, double amount) {
  return damageRecord(side, DamageType::ADD_HP, side.change(amount), DamageResult::NORMAL);
}

Value::Record hit(const Side& side, Side& opponent, double amount, bool isMagic, engine::Random& random) {
  const double dodge = opponent.total(&BuffRule::dodge);
  if (happens(0.07 + dodge, random)) {
    constexpr double kHardlyThere = 0.5;
    return damageRecord(opponent, DamageType::HURT_HP, 0,
                        dodge < kHardlyThere ? DamageResult::DODGE : DamageResult::STEALTH);
  }
  const bool isCritical = happens(0.2 + side.total(&BuffRule::critical), random);
  const bool isBlocked = happens(0.1 + opponent.total(&BuffRule::block), random);
  const double resonance = resonanceOf(side.lineup, opponent.lineup);
  amount *= side.lineup.damage * random.real(0.8, 1.2) * (1 + side.total(&BuffRule::attack) + resonance) *
            (1 - opponent.total(isMagic ? &BuffRule::magicDefence : &BuffRule::defence)) *
            (isCritical ? 1.8 : 1) * (isBlocked ? 0.5 : 1);

  const auto whole = std::max<std::int64_t>(std::llround(amount), 1);
  const std::int64_t absorbed = std::min(whole, opponent.shield);
  opponent.shield -= absorbed;
  opponent.change(static_cast<double>(absorbed - whole));
  Value::Record record = damageRecord(opponent, DamageType::HURT_HP, whole - absorbed,
                                      isCritical && isBlocked ? DamageResult::CRIT_BLOCK
                                      : isCritical            ? DamageResult::CRIT
                                      : isBlocked             ? DamageResult::BLOCK
                                                              : DamageResult::NORMAL);
  record["absorb"] = absorbed;
  if (absorbed > 0 && opponent.shield == 0) {
    opponent.drop(Side::kShield);
    record["sin_buff_settle"] =
        Value::list({describe({.buff = Side::kShield, .op = BuffOp::Remove}, opponent)});
  }
  if (resonance != 0) record["param"] = resonance > 0 ? "retraint=1" : "retraint=2";
  return record;
}

/// What a buff is worth while it lasts, in usual attacks. After so many turns the same skill gives it anew.
double worthOf(const SkillEffect::Buff& buff, std::size_t turns) {
  if (buff.id == Side::kShield) return buff.chance;
  constexpr double kHp = 8;  // attacks that a lineup stands
  const BuffRule& rule = ruleOf(buff.id);
  const double aRound = std::abs(rule.attack) + std::abs(rule.defence + rule.magicDefence) / 2 +
                        std::abs(rule.critical) + std::abs(rule.block) / 2 + std::abs(rule.dodge) +
                        std::abs(rule.healing) * kHp + rule.thorns + (rule.isFrozen ? 1.2 : 0) +
                        (rule.isHeld ? 0.6 : 0) + (rule.isSilent ? 0.3 : 0);
  return buff.chance * aRound * std::min(buff.duration, static_cast<int>(turns));
}

bool isGood(const SkillEffect::Buff& buff) { return BuffConfig.b_type(buff.id) == 1; }

/// What a buff does beside an attack. It never decides a fight: the last blow is an attack.
Value showBuff(Side& side, int buff, double change) {
  return describe({.buff = buff, .op = BuffOp::EffcShow, .hpChange = side.change(change, 1)}, side);
}

}  // namespace

Value Strike::land(engine::Random& random) const {
  constexpr int kRecovery = 30;
  constexpr int kThorns = 32;
  constexpr double kLeastHarm = 0.3;
  // Whatever a skill does, it is worth the same: one that also helps hurts less.
  const SkillEffect& effect = effectOf(skill);
  const std::size_t turns = side.lineup.fighters.size() * fighter.skills.size();
  double left = 1;
  for (const SkillEffect::Buff& buff : effect.buffs) left -= worthOf(buff, turns);
  const double unit = side.blow() * side.shareOf(fighter) * strength * std::max(left, kLeastHarm) /
                      std::max(effect.harm + effect.healing, 1.0);
  const double healing = unit * effect.healing;

  const auto giveBuffs = [&](Side& receiver, bool areGood) {
    Value::List steps;
    for (const SkillEffect::Buff& buff : effect.buffs) {
      if (isGood(buff) != areGood || !receiver.isAlive() || !happens(buff.chance, random)) continue;
      steps.push_back(describe({.buff = buff.id, .op = receiver.give(buff.id, buff.duration)}, receiver));
    }
    return steps;
  };
  const Value::List before = giveBuffs(side, true);
  Value::List damages;
  const std::int64_t theirHp = opponent.hp;
  for (int i = 0; i < effect.hits; ++i) {
    if (effect.harm > 0) {
      damages.push_back(hit(side, opponent, unit * effect.harm / effect.hits, effect.isMagic, random));
    } else if (healing > 0) {
      damages.push_back(heal(side, healing / effect.hits));
    }
  }
  Value::List after = giveBuffs(opponent, false);
  if (effect.harm > 0 && healing > 0) after.push_back(showBuff(side, kRecovery, healing));
  const double thorns = opponent.total(&BuffRule::thorns) * static_cast<double>(theirHp - opponent.hp);
  if (thorns > 0) after.push_back(showBuff(side, kThorns, -thorns));

  const bool isForOpponent =
      effect.harm > 0 || !std::all_of(effect.buffs.begin(), effect.buffs.end(), isGood);
  return Value::record({{"attend_part", side.number},
                        {"atd_id", fighter.companion},
                        {"skill_id", skill},
                        {"suffer_part", isForOpponent ? opponent.number : side.number},
                        {"dam_list", damages},
                        {"pre_buff_settle", before},
                        {"buff_settle", after}});
}

}  // namespace server
