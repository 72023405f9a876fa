#pragma once

#include "engine/core/Handler.h"
#include "plateform/battle/models/BattleReport.h"

class BattleDB;
class BattleRules;
class BattleShow;
struct TimelineAct;

/// Leads through the rounds of a report: who attacks, what follows, and when the next one has his turn. It
/// computes nothing and knows nothing of screens. Each showing of a battle has its own.
///
/// A round has up to two attacks. Each goes through the same steps: the card flies out, the skill plays, the
/// card returns, the leader follows up, the talismans strike, a pause.
class TurnReplay : public engine::Object {
 public:
  /// `finished` is called once after the last round.
  TurnReplay(BattleDB& battle, BattleRules& rules, BattleShow& show, engine::Callback finished);

  void start();
  /// Nothing more happens.
  void stop() { isRunning_ = false; }
  bool hasStarted() const { return hasStarted_; }

  // --- what is being played ---
  /// Null between attacks.
  const BattleAttack* getCurrentAtkInfo() const { return followUp_ ? followUp_ : getSlotAttack(); }
  BatDamType getCurAtkType() const { return kind_; }
  /// Side A wins, and this is its last blow: figures are hurt slowly.
  bool getIsLastAtk() const { return isLastAtk_; }
  /// The losing side has no HP left in the last round, so the battle ends with this blow.
  bool isDecided() const;

  // --- for the skill that plays ---
  /// The attack's next damage happens, with the buffs that go with it.
  void onDamage(const TimelineAct& act);
  /// All that are left happen at once, for skills that can't be shown.
  void applyAllDamage();
  void setFuryValue();
  /// Starts the next chained attack, in place of the skill that plays; false when there is none.
  bool playChained();

 private:
  enum class Step { FlyOut, Skill, CardBack, Leader, Talisman, Pause };
  using Attacks = std::vector<BattleAttack>;

  void beginRound();
  void endRound();
  void beginAttack(std::size_t slot);
  void endAttack();
  void go(Step step);
  void goLater(double seconds, Step step);

  void playSkill();
  void returnCard();
  void followByLeader();
  void followByTalisman();
  void play(const BattleAttack& attack, BatDamType kind);
  /// What the last attack of a won battle ends with.
  std::optional<BatDamType> findLastBlow() const;

  const BattleRound* getRound() const;
  const BattleAttack* getSlotAttack() const;

  BattleDB& battle_;
  BattleRules& rules_;
  BattleShow& show_;
  engine::Callback finished_;
  bool hasStarted_ = false;
  bool isRunning_ = false;

  std::size_t round_ = 0;
  std::size_t slot_ = 0;
  const BattleAttack* followUp_ = nullptr;  // in place of the slot's own attack
  BatDamType kind_ = BatDamType::Normal;
  std::size_t damage_ = 0;  // the next one of the attack
  // How many of each have had their turn; one more once they are through.
  std::size_t leaders_ = 0;
  std::size_t talismans_ = 0;
  std::size_t multis_ = 0;
  std::size_t doubles_ = 0;
  std::optional<BatDamType> lastBlow_;
  bool isLastAtk_ = false;
};
