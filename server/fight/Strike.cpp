/*
 * Carries out one skill of a fighter and records it for the report. land() lets decide() draw
 * which deeds take effect, scales them by unitOf(), and then changes both sides in a fixed order:
 * buffs removed, own buffs given, hits or healing, buffs against the opponent, drain and thorns,
 * fury. Chance comes from the generator handed in, so moving a draw changes what a given sequence
 * of numbers leads to.
 */
#include "server/fight/Strike.h"

#include <algorithm>
#include <cmath>

#include "config/BattleRestrainConfig.h"
#include "config/BuffConfig.h"
#include "engine/core/Random.h"
#include "server/fight/Report.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

// Attributes and the rates of the table are divided by it: 500 is 5%.
constexpr double kWhole = 10000;

// Draws a number even for a chance of 0 or 1.
bool happens(double chance, engine::Random& random) { return random.real(0, 1) < chance; }

/// How much more a lineup deals because its races stand together.
double resonanceOf(const Lineup& own, const Lineup& other) {
  const auto* ownRow = BattleRestrainConfig.find(own.resonance);
  const auto* otherRow = BattleRestrainConfig.find(other.resonance);
  if (!ownRow || !otherRow) return 0;
  const auto restrains = [](const BattleRestrainConfigRow& row, const BattleRestrainConfigRow& against) {
    // A row of type 0 restrains nobody, but is restrained by every other type.
    return row.type != 0 && (against.type == 0 || against.type == row.r_type);
  };
  const std::int64_t more = restrains(*ownRow, *otherRow) ? ownRow->restain : 0;
  const std::int64_t less = restrains(*otherRow, *ownRow) ? otherRow->be_restain : 0;
  // Both may apply: 1500 for the own side and 500 for the other one leave 0.1.
  return static_cast<double>(more - less) / kWhole;
}

/// By which share an attribute of one side raises a chance, and the opposite one of the other side lowers it.
double advantageOf(const Side& side, int attribute, const Side& other, int opposite) {
  const double difference =
      valueOf(side.lineup.attributes, attribute) - valueOf(other.lineup.attributes, opposite);
  // 3000 against 1000 gives 1.2, which turns the basic dodge of 0.07 in hit() into 0.084. The
  // floor keeps a wide gap from making the factor negative.
  return std::max(1 + difference / kWhole, 0.0);
}

Value::Record damageRecord(const Side& side, DamageType::Type type, std::int64_t amount,
                           DamageResult::Type result) {
  return {{"damage_part", side.number}, {"damage_type", type}, {"damage", amount}, {"damage_res", result}};
}

Value::Record heal(Side& side, double amount) {
  return damageRecord(side, DamageType::ADD_HP, side.change(amount), DamageResult::NORMAL);
}

Value::Record hit(const Side& side, Side& opponent, double amount, const SkillEffect::Deed& deed,
                  bool isMagic, engine::Random& random) {
  using namespace E_FIGHT_ATTR;
  const double hidden = opponent.total(&BuffRule::dodge);
  const double dodge =
      0.07 * advantageOf(opponent, DODGE_RATE, side, HIT) + hidden - side.total(&BuffRule::hit);
  if (!deed.isSure && happens(dodge, random)) {
    constexpr double kHardlyThere = 0.5;
    return damageRecord(opponent, DamageType::HURT_HP, 0,
                        hidden < kHardlyThere ? DamageResult::DODGE : DamageResult::STEALTH);
  }
  const double critical = 0.2 * advantageOf(side, CRTICAL_RATE, opponent, ATTR_P_CRIT);
  const double block = 0.1 * advantageOf(opponent, BLOCK_RATE, side, ATTR_P_BLOCK_RATE);
  const bool isCritical = happens(critical + side.total(&BuffRule::critical), random);
  const bool isBlocked = happens(block + opponent.total(&BuffRule::block), random);
  const double resonance = resonanceOf(side.lineup, opponent.lineup);
  const double levels =
      valueOf(side.lineup.attributes, DAM_LEVEL) - valueOf(opponent.lineup.attributes, RESIST_LEVEL);
  // Attack buffs, resonance and levels add up before they multiply. Defence takes off 80% at the
  // most. A critical hit deals 1.8 times as much, or 2.2 times with a CRIT_DAM of 5000, and a
  // block halves the result.
  amount *= side.lineup.damage * random.real(0.8, 1.2) *
            (1 + side.total(&BuffRule::attack) + resonance + levels / 100) *
            std::max(1 - opponent.total(isMagic ? &BuffRule::magicDefence : &BuffRule::defence), 0.2) *
            (isCritical ? 1 + 0.8 * (1 + valueOf(side.lineup.attributes, CRIT_DAM) / kWhole) : 1) *
            (isBlocked ? 0.5 : 1);

  const auto whole = std::max<std::int64_t>(std::llround(amount), 1);
  // Of 120 against a shield of 50, 50 are absorbed and 70 go to the HP. The record gives those 70
  // even if fewer HP were left.
  const std::int64_t absorbed = std::min(whole, opponent.shield);
  opponent.shield -= absorbed;
  opponent.change(static_cast<double>(absorbed - whole));
  Value::Record record = damageRecord(opponent, DamageType::HURT_HP, whole - absorbed,
                                      isCritical && isBlocked ? DamageResult::CRIT_BLOCK
                                      : isCritical            ? DamageResult::CRIT
                                      : isBlocked             ? DamageResult::BLOCK
                                                              : DamageResult::NORMAL);
  record["absorb"] = absorbed;
  // Without the first half, a hit on a side that has no shield would report one as removed.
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
  // Side::give() makes a shield of strength 1 as large as one blow.
  if (buff.id == Side::kShield) return 1;
  constexpr double kHp = 8;  // attacks that a lineup stands
  const BuffRule& rule = ruleOf(buff.id);
  // Defence and magic defence count half because a hit meets just one of them. A rule with nothing
  // but 0.2 attack, at strength 1.5 for 3 rounds, comes to 0.9 if the skill returns after 3 turns
  // or later.
  const double aRound = std::abs(rule.attack) + std::abs(rule.defence + rule.magicDefence) / 2 +
                        std::abs(rule.critical) + std::abs(rule.block) / 2 + std::abs(rule.dodge) +
                        std::abs(rule.hit) + std::abs(rule.healing) * kHp + rule.thorns +
                        (rule.isFrozen ? 1.2 : 0) + (rule.isHeld ? 0.6 : 0) + (rule.isSilent ? 0.3 : 0);
  return aRound * buff.strength * std::min(buff.duration, static_cast<int>(turns));
}

/// What a usual blow is worth within a skill. All skills are worth the same in their first forms: one that
/// also helps hurts less. Better forms do more.
double unitOf(int skill, std::size_t turns) {
  constexpr double kLeast = 0.3;
  using Deed = SkillEffect::Deed;
  const SkillEffect& first = firstFormOf(skill);
  double left = 1;
  for (const Deed& deed : first.deeds) {
    for (const SkillEffect::Buff& buff : deed.buffs) left -= deed.chance * worthOf(buff, turns);
  }
  // If the first form deals 1.2 and gives a buff worth 0.4 at a chance of 0.5, 0.8 is left and the
  // unit is 0.8 / 1.2 = 0.67. A better form with 1.5 then deals 1. The bound of 1.0 keeps weak
  // first forms from being scaled up.
  return std::max(left, kLeast) / std::max(first.sum(&Deed::harm) + first.sum(&Deed::healing), 1.0);
}

bool isGood(const SkillEffect::Buff& buff) { return BuffConfig.b_type(buff.id) == 1; }

/// What a buff does beside an attack. It never decides a fight: the last blow is an attack.
Value showBuff(Side& side, int buff, double change) {
  return describe({.buff = buff, .op = BuffOp::EffcShow, .hpChange = side.change(change, 1)}, side);
}

Value::List giveBuffs(Side& side, const SkillEffect::Deed& deed, bool areGood) {
  Value::List steps;
  for (const SkillEffect::Buff& buff : deed.buffs) {
    // Splits one list between the sides: land() asks for the good buffs for its own side and for
    // the others for the opponent. A side without HP gets none.
    if (isGood(buff) != areGood || !side.isAlive()) continue;
    const BuffOp::Type op = side.give(buff.id, {.left = buff.duration, .strength = buff.strength});
    steps.push_back(describe({.buff = buff.id, .op = op}, side));
  }
  return steps;
}

void takeBuffs(Side& side, bool areGood, int count, Value::List& steps) {
  std::vector<int> buffs = side.listBuffs(areGood);
  // The count may exceed what is there, and resize() would then fill the list up with zeros. Buffs
  // with lower numbers go first, as the map is sorted.
  buffs.resize(std::min(buffs.size(), static_cast<std::size_t>(count)));
  for (const int buff : buffs) {
    side.drop(buff);
    steps.push_back(describe({.buff = buff, .op = BuffOp::Remove}, side));
  }
}

bool isAgainstOthers(const SkillEffect::Deed& deed) {
  return deed.harm > 0 || deed.breaks > 0 || !std::ranges::all_of(deed.buffs, isGood);
}

}  // namespace

SkillEffect::Deed Strike::decide(engine::Random& random) const {
  SkillEffect::Deed all;
  for (const SkillEffect::Deed& deed : effectOf(skill).deeds) {
    // Conditions are judged on the state before the skill has changed anything, as land() calls
    // this first. A deed that isn't due takes no draw.
    const bool isDue = !deed.isDue || deed.isDue(side, opponent);
    if (isDue && happens(deed.chance, random)) all += deed;
  }
  return all;
}

Value Strike::land(engine::Random& random) const {
  constexpr int kRecovery = 30;
  constexpr int kThorns = 32;
  const SkillEffect& effect = effectOf(skill);
  SkillEffect::Deed deed = decide(random);
  for (SkillEffect::Buff& buff : deed.buffs) {
    if (buff.id == Side::kShield) buff.strength *= strength;  // it stops as much as an attack would deal
  }
  // With three fighters, of whom this one has two skills, 6 turns pass until he uses the same one
  // again.
  const double unit = side.blow() * side.shareOf(fighter) * strength *
                      unitOf(skill, side.lineup.fighters.size() * fighter.skills.size());
  const double harm = unit * deed.harm * (1 + deed.rise) / effect.hits;
  double healing = unit * deed.healing;

  Value::List before;
  // The order matters: what is removed and given here already counts in the hits below, whereas
  // buffs against the opponent come after the loop and don't affect them.
  takeBuffs(side, false, deed.cures, before);
  takeBuffs(opponent, true, deed.breaks, before);
  for (const Value& step : giveBuffs(side, deed, true)) before.push_back(step);
  Value::List damages;
  // The HP lost from here on, without what the shield absorbs, are the base of drain and thorns.
  const std::int64_t theirHp = opponent.hp;
  // Goes on when the opponent has no HP left, so that the report has as many hits as the show
  // plays.
  for (int i = 0; i < effect.hits; ++i) {
    if (harm > 0) {
      damages.push_back(hit(side, opponent, harm, deed, effect.isMagic, random));
    } else if (healing > 0) {
      damages.push_back(heal(side, healing / effect.hits));
    }
  }
  Value::List after = giveBuffs(opponent, deed, false);
  const auto dealt = static_cast<double>(theirHp - opponent.hp);
  healing += deed.drain * dealt;
  // A skill without harm has healed in the loop already, and its drain is 0 because nothing was
  // dealt.
  if (harm > 0 && healing > 0) after.push_back(showBuff(side, kRecovery, healing));
  const double thorns = opponent.total(&BuffRule::thorns) * dealt;
  if (thorns > 0) after.push_back(showBuff(side, kThorns, -thorns));
  side.gainFury(deed.fury);
  opponent.gainFury(-deed.theirFury);

  // Asks the whole effect and not what was drawn, so a skill names the same target even when its
  // harmful phrase doesn't come up.
  const bool isForOpponent = std::ranges::any_of(effect.deeds, isAgainstOthers);
  return Value::record({{"attend_part", side.number},
                        {"atd_id", fighter.companion},
                        {"skill_id", skill},
                        {"suffer_part", isForOpponent ? opponent.number : side.number},
                        {"dam_list", damages},
                        {"pre_buff_settle", before},
                        {"buff_settle", after}});
}

}  // namespace server
