/*
 * Plays a whole fight between two lineups and records it for replay. `run` describes both sides as
 * they start, then plays rounds until one side has fallen or the limit is reached. In a round,
 * buffs are settled for both sides first, then each side takes a turn, the one with more
 * initiative first. A turn becomes one or more calls of `strike`, which change the two `Side`
 * objects that everything here shares. Chance comes from one generator, so adding, dropping or
 * moving a draw changes the course that a seed gives.
 */
#include "server/fight/Fight.h"

#include "config/BattleRestrainConfig.h"
#include "config/SkillConfig.h"
#include "engine/core/Random.h"
#include "server/fight/Report.h"
#include "server/fight/Side.h"
#include "server/fight/SkillEffect.h"
#include "server/fight/Strike.h"

using engine::Value;

namespace server {
namespace {

constexpr std::size_t kRounds = 30;  // a challenger who hasn't won by then has lost

/// What everybody can do, blow and spell: plain attacks, and those that follow up another one.
constexpr int kPlain[] = {200100, 200200};
constexpr int kFollowUp[] = {200300, 200400};

/// Who can't act misses turns, whenever they come; other buffs last for rounds.
bool lastsForTurns(int buff) {
  const BuffRule& rule = ruleOf(buff);
  return rule.isFrozen || rule.isHeld || rule.isSilent;
}

/// The course of a fight: rounds, in which each side has a turn.
class Fight {
 public:
  Fight(const Lineup& challenger, const Lineup& defender, std::uint64_t seed)
      : random_(seed), challenger_(SideEnum::ME, challenger), defender_(SideEnum::ENEMY, defender) {}

  Value run() {
    // Has to be made before the first round, as the rounds change the HP, fury and buffs of the
    // sides that are described here.
    Value::Record report{
        {"a_bat_info", describeSide(challenger_)},        {"b_bat_info", describeSide(defender_)},
        {"a_atd_info", listFighters(challenger_.lineup)}, {"b_atd_info", listFighters(defender_.lineup)},
        {"a_ts_info", listTalismans(challenger_.lineup)}, {"b_ts_info", listTalismans(defender_.lineup)}};
    Value::List rounds;
    while (rounds.size() < kRounds && !isOver()) rounds.push_back(playRound(rounds.empty()));
    report["round_info"] = rounds;
    // Looks at the defender alone: 2 if he still stands, also when the rounds have run out, and 1
    // if he has fallen.
    report["result"] = defender_.isAlive() ? 2 : 1;
    return report;
  }

 private:
  bool isOver() const { return !challenger_.isAlive() || !defender_.isAlive(); }
  // Compares addresses, so it must be given one of the two members and not a copy; a copy would
  // get the challenger as its opponent.
  Side& opponentOf(const Side& side) { return &side == &challenger_ ? defender_ : challenger_; }

  Value playRound(bool isFirst) {
    Value::List steps;
    for (Side* side : {&challenger_, &defender_}) {
      ++side->round;
      // Resonance is given in the first round only, when there are no older buffs to settle. This
      // comes before the initiative is compared, so that buffs already count for the order of
      // turns.
      isFirst ? showResonance(*side, steps) : passBuffs(*side, steps);
    }
    Value::List attacks;
    // With equal initiative the challenger goes first.
    const bool isDefenderFaster = defender_.initiative() > challenger_.initiative();
    Side& first = isDefenderFaster ? defender_ : challenger_;
    // Set for the first turn of the whole fight only; `strike` reads it and weakens what that turn
    // does. The answer to it already comes with full strength.
    isOpening_ = isFirst;
    takeTurn(first, attacks);
    isOpening_ = false;
    if (!isOver()) takeTurn(opponentOf(first), attacks);
    return Value::record(
        {{"a_hp", challenger_.hp}, {"b_hp", defender_.hp}, {"buff_settle", steps}, {"dam_settle", attacks}});
  }

  static void showResonance(Side& side, Value::List& steps) {
    const auto* resonance = BattleRestrainConfig.find(side.lineup.resonance);
    if (!resonance || resonance->type == 0) return;
    for (const std::int64_t id : resonance->buff_id) {
      const int buff = static_cast<int>(id);
      // With as many rounds left as a fight can have, it lasts to the end: `passBuffs` runs 29
      // times at most, which leaves 1 of 30.
      steps.push_back(describe({.buff = buff, .op = side.give(buff, {.left = kRounds})}, side));
    }
  }

  /// Buffs do their work and wear off.
  static void passBuffs(Side& side, Value::List& steps) {
    // A copy, because `drop` takes entries out of the side's own map, which would break a loop
    // over it.
    const std::map<int, Side::Buff> buffs = side.buffs;
    for (const auto& [buff, state] : buffs) {
      const double healing = ruleOf(buff).healing * state.strength;
      // The buff works before it is counted down, so its last round still counts. At strength 1
      // and a usual HP of 4000, buff 30 asks for 4000 * 0.03 = 120 HP back, and buff 44 for a loss
      // of 120.
      const std::int64_t change = side.change(static_cast<double>(side.usualHp) * healing, 1);
      // Buffs that cost turns were counted down in `takeTurn` and are only checked here. Others
      // lose a round now: one with 2 left stays with 1, and goes the next time.
      const int left = lastsForTurns(buff) ? state.left : state.left - 1;
      if (left > 0) {
        side.buffs[buff].left = left;
      } else {
        side.drop(buff);
      }
      steps.push_back(describe(
          {.buff = buff, .op = left > 0 ? BuffOp::Replace : BuffOp::Remove, .hpChange = change}, side));
    }
  }

  void takeTurn(Side& side, Value::List& attacks) {
    // The three states are read before the countdown below, so a buff with 1 turn left still costs
    // this turn. It then stands at 0 and `passBuffs` removes it at the start of the next round.
    const bool isFrozen = side.total(&BuffRule::isFrozen) > 0;
    const bool isHeld = side.total(&BuffRule::isHeld) > 0;
    const bool isSilent = side.total(&BuffRule::isSilent) > 0;
    for (auto& [buff, state] : side.buffs) state.left -= lastsForTurns(buff) ? 1 : 0;
    // A frozen side adds no attack to the report, and neither side gains fury from that turn. Its
    // buffs have been counted down by then, or it would stay frozen.
    if (isFrozen || side.lineup.fighters.empty()) return;
    const Side::Turn turn = side.nextTurn();
    attacks.push_back(isHeld ? leaderTurn(side, turn) : companionTurn(side, turn, isSilent));
  }

  /// The leader stands in for a companion who can't act.
  Value leaderTurn(Side& side, const Side::Turn& turn) {
    // The leader strikes once with 0.6 of the usual strength. Nothing follows it up, and no fury
    // is gained.
    return Value::record({{"attend_part", side.number},
                          {"atd_id", turn.fighter.companion},
                          {"skill_id", 0},
                          {"lead_ack", Value::list({strike(side, turn, likeHis(turn, kFollowUp), 0.6)})}});
  }

  Value companionTurn(Side& side, const Side::Turn& turn, bool isSilent) {
    Side& opponent = opponentOf(side);
    // A silent companion can't use his skill, and one that only heals would be wasted at full HP.
    // Both give a plain attack with 0.8 of the strength instead.
    const bool isPlain = isSilent || (side.hp == side.maxHp && onlyHeals(turn.skill));
    Value attack =
        isPlain ? strike(side, turn, likeHis(turn, kPlain), 0.8) : strike(side, turn, turn.skill, 1);
    attack.set("param", "ori_skillid=" + std::to_string(turn.skill));  // the card that a chief plays
    const auto follow = [&](const char* list, double chance, int skill, double strength) {
      // The opponent is checked first, so no random number is drawn once he has fallen.
      if (!opponent.isAlive() || random_.real(0, 1) >= chance) return;
      attack.set(list, Value::list({strike(side, turn, skill, strength)}));
    };
    // A plain attack can't repeat the skill. The other two follow-ups are drawn on their own, so
    // up to three can join one attack.
    if (!isPlain) follow("multi_skill", 0.08, turn.skill, 0.6);
    follow("double_dam", 0.1, likeHis(turn, kPlain), 0.4);
    follow("lead_ack", 0.25, likeHis(turn, kFollowUp), 0.4);

    side.gainFury(25);
    opponent.gainFury(10);
    // Listed before the fury is spent, so that the report shows it full ahead of the spells.
    attack.set("fury_change", listFury());
    // Tests for equality, so it relies on `gainFury` stopping at `kFullFury`. If the opponent has
    // just fallen, the fury is kept.
    if (side.fury == Side::kFullFury && opponent.isAlive()) {
      side.fury = 0;
      attack.set("talisman_settle", castAll(side, turn));
    }
    return attack;
  }

  /// All talismans act, one after another, and share their strength.
  Value castAll(Side& side, const Side::Turn& turn) {
    constexpr double kTogether = 1.2;
    const std::vector<Lineup::Talisman>& talismans = side.lineup.talismans;
    Value::List spells;
    for (const Lineup::Talisman& talisman : talismans) {
      if (!opponentOf(side).isAlive()) break;
      // Three talismans strike with 1.2 / 3 = 0.4 each, two with 0.6. Without talismans the loop
      // doesn't run, so nothing is divided by 0.
      Value spell = strike(side, turn, talisman.skill, kTogether / static_cast<double>(talismans.size()));
      spell.set("fury_change", listFury());
      spells.push_back(spell);
    }
    return spells;
  }

  Value strike(Side& side, const Side::Turn& turn, int skill, double strength) {
    constexpr double kOpening = 0.6;  // in full, the first attack would decide fights between equals
    // Multiplies with the strength given: a follow-up of 0.4 in the opening turn lands with 0.4 *
    // 0.6 = 0.24.
    return Strike{side, opponentOf(side), turn.fighter, skill, strength * (isOpening_ ? kOpening : 1)}.land(
        random_);
  }

  static bool onlyHeals(int skill) {
    const SkillEffect& effect = effectOf(skill);
    // A skill that does neither harm nor healing isn't meant, hence the second condition.
    return effect.sum(&SkillEffect::Deed::harm) == 0 && effect.sum(&SkillEffect::Deed::healing) > 0;
  }

  /// The one of two skills that is of the same kind as the companion's own.
  static int likeHis(const Side::Turn& turn, const int (&skills)[2]) {
    // The pairs hold the blow first and the spell second; an order changed there would swap them
    // here.
    return skills[SkillConfig.damage_type(turn.skill) == BatDmgHurtType::MAGIC ? 1 : 0];
  }

  Value listFury() const {
    Value::List list;
    for (const Side* side : {&challenger_, &defender_}) {
      list.push_back(Value::record({{"change_part", side->number}, {"value", side->fury}}));
    }
    return list;
  }

  engine::Random random_;
  Side challenger_;
  Side defender_;
  bool isOpening_ = false;
};

}  // namespace

Value fight(const Lineup& challenger, const Lineup& defender, std::uint64_t seed) {
  return Fight(challenger, defender, seed).run();
}

}  // namespace server
