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
/// A round has steps 1 to 13. Steps 1 to 6 show its first attack, 7 to 12 the second one: the card flies out,
/// the skill plays, the card returns, the leader follows up, the talismans strike, a pause. 13 ends the
/// round.
class TurnReplay : public engine::Object {
 public:
  /// `finished` is called once after the last round.
  TurnReplay(BattleDB& battle, BattleRules& rules, BattleShow& show, engine::Callback finished);

  // --- going on ---
  /// From the first round.
  void start();
  /// Nothing more happens.
  void stop();
  void turnBattleShow(int step);
  void nextTurnShow() { turnBattleShow(step_ + 1); }
  int getTurnShowStep() const { return step_; }

  // --- what is being played ---
  /// Null between attacks.
  const BattleAttack* getCurrentAtkInfo() const;
  BatDamType getCurAtkType() const { return kind_; }
  /// From 1; beyond the last one when the battle is over.
  int getNowRoundIdx() const { return round_; }
  bool checkIsLastRnd() const;
  /// It is the last blow of a battle that side A wins: figures are hurt slowly.
  bool getIsLastAtk() const { return isLastAtk_; }
  /// The losing side has no HP left in the last round, so the battle ends with this blow.
  bool isDecided() const;

  // --- for the skill that plays ---
  /// The next damage of the attack happens, with the buffs that go with it.
  void onDamage(const TimelineAct& act);
  void setFuryValue();
  /// Starts the next chained attack, in place of the skill that plays; false when there is none.
  bool playChained();
  /// One of them plays or is still to come.
  bool isChaining() const;

 private:
  BattleDB& battle_;
  BattleRules& rules_;
  BattleShow& show_;
  engine::Callback finished_;
  int step_ = 0;
  int round_ = 1;
  BatDamType kind_ = BatDamType::Normal;
  bool isRunning_ = false;
  bool isLastAtk_ = false;
};
