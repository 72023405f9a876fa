/*
 * Replays a battle report by leading the show through its rounds and their attacks. start() enters
 * the first round, and from there each attack runs as a chain of steps: go() starts one, and a
 * callback or a timed wait from the show leads to the next. round_ and slot_ say where the replay
 * stands, while followUp_ and kind_ say which blow of that attack is current. Between the Skill
 * and CardBack steps the playing skill calls in for damage, fury and chained blows, which are read
 * from that current blow.
 */
#include "plateform/battle/models/TurnReplay.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/core/Log.h"
#include "plateform/battle/models/BattleDB.h"
#include "plateform/battle/models/BattleRules.h"
#include "plateform/battle/models/BattleShow.h"
#include "plateform/battle/models/SkillTimeline.h"
#include "ui/guide/operate/OperateExecutor.h"

namespace {

// Attacks of a round beyond these are not played. getSlotAttack, endAttack and findLastBlow must
// agree on this limit, or the last blow would be sought in a slot that never plays.
constexpr std::size_t kSlots = 2;

/// Counts one on, and answers with that entry; null when they are through.
const BattleAttack* takeNext(const std::vector<BattleAttack>& attacks, std::size_t& count) {
  // With two entries, three calls give the first, the second and then null, and the count ends at
  // 3. The pointer leads into the report's own vector, so the report must not change while it is
  // replayed.
  ++count;
  return count <= attacks.size() ? &attacks[count - 1] : nullptr;
}

}  // namespace

// The battle, the rules and the show are held by reference and must outlive the replay.
TurnReplay::TurnReplay(BattleDB& battle, BattleRules& rules, BattleShow& show, engine::Callback finished)
    : battle_(battle), rules_(rules), show_(show), finished_(std::move(finished)) {}

const BattleRound* TurnReplay::getRound() const {
  const auto& rounds = battle_.getReport().rounds;
  return round_ < rounds.size() ? &rounds[round_] : nullptr;
}

const BattleAttack* TurnReplay::getSlotAttack() const {
  const BattleRound* round = getRound();
  return round && slot_ < std::min(kSlots, round->dam_settle.size()) ? &round->dam_settle[slot_] : nullptr;
}

// --- rounds ---

void TurnReplay::start() {
  hasStarted_ = true;
  isRunning_ = true;
  beginRound();
}

// This also arrives through a wait, possibly after stop(), so it checks isRunning_ itself. A
// report without rounds finishes here at once.
void TurnReplay::beginRound() {
  if (!isRunning_) return;
  const BattleRound* round = getRound();
  if (!round) return finished_();
  show_.refreshRoundShow(static_cast<int>(round_) + 1);
  show_.playBuffs(round->buff_settle);
  beginAttack(0);
}

void TurnReplay::endRound() {
  constexpr std::size_t kPatience = 4;
  ++round_;
  if (!getRound()) return finished_();
  // round_ is already counted on, so the guide comes after the fourth round at the earliest, and
  // only if a fifth follows.
  if (round_ >= kPatience && !rules_.getAlwaysSkipBat() && !battle_.checkHasAtkAttendant()) {
    show_.playSkipBattleGuide();
    rules_.setAlwaysSkipBat(true);
  }
  show_.wait(0, {this, [this] { beginRound(); }});
}

void TurnReplay::beginAttack(std::size_t slot) {
  slot_ = slot;
  followUp_ = nullptr;
  kind_ = BatDamType::Normal;
  // The counters belong to one attack. If one were carried over, the next attack would skip its
  // first blows or damages.
  damage_ = leaders_ = talismans_ = multis_ = doubles_ = 0;
  const BattleAttack* attack = getSlotAttack();
  if (!attack) return endRound();
  // findLastBlow dereferences the slot's attack, so it has to come after the null check.
  lastBlow_ = findLastBlow();
  if (attack->skill_id != 0) return go(Step::FlyOut);
  // An attack without a skill of its own enters the chain here, and its leader and talisman blows
  // still get their turn.
  go(Step::Leader);
  show_.cardBackTopNode(attack->attend_part);
}

// In a round with a single attack, beginAttack(1) finds nothing in the second slot and ends the
// round itself.
void TurnReplay::endAttack() {
  if (slot_ + 1 < kSlots) {
    beginAttack(slot_ + 1);
  } else {
    endRound();
  }
}

// --- the steps of an attack ---

void TurnReplay::go(Step step) {
  // This check is what makes stop() work: callbacks that are still pending arrive here and go no
  // further.
  if (!isRunning_) return;
  switch (step) {
    case Step::FlyOut:
      return show_.cardFlyOut(*getSlotAttack(), {this, [this] { go(Step::Skill); }});
    case Step::Skill:
      return playSkill();
    case Step::CardBack:
      return returnCard();
    case Step::Leader:
      return followByLeader();
    case Step::Talisman:
      return followByTalisman();
    case Step::Pause:
      // endAttack is no step and does not pass through go(), so the callback has to look at
      // isRunning_ itself.
      return show_.wait(0.5, {this, [this] {
                                if (isRunning_) endAttack();
                              }});
  }
}

void TurnReplay::goLater(double seconds, Step step) {
  show_.wait(seconds, {this, [this, step] { go(step); }});
}

// Everything is set before the step begins, because playSkill reads the current blow from
// followUp_ and onDamage counts from damage_. A blow that follows up has no FlyOut step.
void TurnReplay::play(const BattleAttack& attack, BatDamType kind) {
  followUp_ = &attack;
  kind_ = kind;
  damage_ = 0;
  go(Step::Skill);
}

// leaders_ already includes the blow that begins. With three leader blows it reads 1, 2 and 3, so
// isLastAtk_ is decided at the third and keeps its former value before that. An empty lastBlow_
// equals no kind and gives false.
void TurnReplay::playSkill() {
  constexpr double kMoment = 0.1;
  const BattleAttack& attack = *getCurrentAtkInfo();
  // Of the leader's blows only the last one can be it.
  if (kind_ != BatDamType::LeadAtk || leaders_ == getSlotAttack()->lead_ack.size())
    isLastAtk_ = lastBlow_ == kind_;
  show_.doSkill(attack, {this, [this] { goLater(kMoment, Step::CardBack); }});
  show_.playBuffs(attack.pre_buff_settle);
}

void TurnReplay::returnCard() {
  constexpr double kPause = 0.5;
  const BattleAttack& attack = *getCurrentAtkInfo();
  show_.cardBack(attack.attend_part);
  show_.playBuffs(attack.buff_settle);
  if (kind_ == BatDamType::Double) followUp_ = nullptr;
  if (kind_ == BatDamType::Normal || kind_ == BatDamType::Double) show_.changeMiddleRole(attack.attend_part);
  // Every blow comes back to the Leader step, which makes the chain a loop. With two leader blows
  // and one talisman the step is entered four times: it plays the first two blows, then passes on
  // to the talisman, and after that blow passes on again to the pause.
  goLater(kPause, Step::Leader);
}

void TurnReplay::followByLeader() {
  const bool isOver = kind_ == BatDamType::Fabao;  // the talismans have begun
  const BattleAttack* next = isOver ? nullptr : takeNext(getSlotAttack()->lead_ack, leaders_);
  if (next) return play(*next, BatDamType::LeadAtk);
  followUp_ = nullptr;
  go(Step::Talisman);
}

void TurnReplay::followByTalisman() {
  const BattleAttack* next = takeNext(getSlotAttack()->talisman_settle, talismans_);
  followUp_ = nullptr;
  if (!next) return go(Step::Pause);
  const engine::Callback strike{this, [this, next] { play(*next, BatDamType::Fabao); }};
  // The guide is asked only when the player attacks and the talisman is of his side. If it answers
  // true, nothing strikes here, and the replay stands still until the callback is called.
  const bool isMine = battle_.getMyRolePlay() == BatRolePlay::ATK && next->attend_part == SideEnum::ME;
  if (!isMine || !Game->opCom->onFuryMax(strike)) strike();  // otherwise a guide speaks first
}

// --- for the skill that plays ---

void TurnReplay::onDamage(const TimelineAct& act) {
  const BattleAttack* attack = getCurrentAtkInfo();
  // A skill may hurt without any computed damage, and that passes silently. With three entries,
  // however, a fourth hurt is logged and changes nothing.
  if (!attack || attack->dam_list.empty()) return;
  if (damage_ >= attack->dam_list.size()) {
    return engine::printError("battle %d: skill %d hurts more often than the server has computed",
                              battle_.getReport().id, attack->skill_id);
  }
  // The battle takes the damage before the show hears of it, so the display follows the data.
  const BattleDamage& damage = attack->dam_list[damage_++];
  battle_.onDamage(damage);
  show_.playBuffs(damage.sin_buff_settle);
  show_.showHurt(act, damage);
}

void TurnReplay::applyAllDamage() {
  // Goes on from damage_, so what the skill has already dealt is not dealt twice: after two of
  // five, three remain. The empty act names no place for the numbers.
  const BattleAttack* attack = getCurrentAtkInfo();
  while (attack && damage_ < attack->dam_list.size()) onDamage({});
}

void TurnReplay::setFuryValue() {
  const BattleAttack* attack = getCurrentAtkInfo();
  if (!attack) return;
  for (const FuryChange& change : attack->fury_change) {
    battle_.setCurFury(change.change_part, change.value);
    show_.refreshFury(change.change_part);
  }
}

bool TurnReplay::playChained() {
  const BattleAttack* attack = getSlotAttack();
  if (!attack || (kind_ != BatDamType::Normal && kind_ != BatDamType::Double)) return false;
  // Multi blows come before double ones, and both play as Double. Two multi and one double give
  // three chained blows, one for each call.
  const BattleAttack* next = takeNext(attack->multi_skill, multis_);
  if (!next) next = takeNext(attack->double_dam, doubles_);
  if (!next) return false;
  // This has to come before play(), which makes the next blow the current one; the buffs meant
  // here are those of the blow that is being replaced.
  show_.playBuffs(getCurrentAtkInfo()->buff_settle);
  play(*next, BatDamType::Double);
  return true;
}

// --- the end ---

std::optional<BatDamType> TurnReplay::findLastBlow() const {
  const BattleReport& report = battle_.getReport();
  const BattleAttack& attack = *getSlotAttack();
  const bool isLastSlot = slot_ + 1 == std::min(kSlots, getRound()->dam_settle.size());
  const bool isLeaderTurn = slot_ > 0 && attack.skill_id == 0;
  if (!report.isWon || round_ + 1 != report.rounds.size() || !isLastSlot || isLeaderTurn) return {};
  // Asked in the reverse of the playing order, since talismans strike after the leader and the
  // leader after chained blows. The first kind found is therefore the one that ends the attack.
  if (!attack.talisman_settle.empty()) return BatDamType::Fabao;
  if (!attack.lead_ack.empty()) return BatDamType::LeadAtk;
  const bool isChained = !attack.double_dam.empty() || !attack.multi_skill.empty();
  return isChained ? BatDamType::Double : BatDamType::Normal;
}

// Reads the HP as it stands now, so the answer can change within the last round as damage is
// applied.
bool TurnReplay::isDecided() const {
  const BattleReport& report = battle_.getReport();
  const SideEnum::Type loser = report.isWon ? SideEnum::ENEMY : SideEnum::ME;
  return round_ + 1 >= report.rounds.size() && battle_.getCurHP(loser) <= 0;
}
