#pragma once

#include <vector>

#include "engine/core/Handler.h"
#include "plateform/battle/models/BattleReport.h"

struct TimelineAct;

/// What the turns of a battle ask of whoever shows them: the battle screen, or a test.
class BattleShow {
 public:
  virtual ~BattleShow() = default;

  virtual void refreshRoundShow(int round) = 0;
  /// The attacker's card flies to the middle; `arrived` is called there.
  virtual void cardFlyOut(const BattleAttack& attack, const engine::Callback& arrived) = 0;
  /// The card that flew out returns to the end of its side's cards.
  virtual void cardBack(SideEnum::Type side) = 0;
  /// The first card goes to the end without an attack.
  virtual void cardBackTopNode(SideEnum::Type side) = 0;
  /// The next enemy steps into the middle after an attack of its side.
  virtual void changeMiddleRole(SideEnum::Type side) = 0;

  /// Plays the attack's skill; `finished` is called at its end, unless another one has taken its place.
  virtual void doSkill(const BattleAttack& attack, const engine::Callback& finished) = 0;
  virtual void playBuffs(const std::vector<BuffStep>& steps) = 0;
  virtual void showHurt(const TimelineAct& act, const BattleDamage& damage) = 0;
  virtual void refreshFury(SideEnum::Type side) = 0;

  /// Points at the button that skips the battle.
  virtual void playSkipBattleGuide() = 0;
  /// In battle time, until the battle is over.
  virtual void wait(double seconds, const engine::Callback& then) = 0;
};
