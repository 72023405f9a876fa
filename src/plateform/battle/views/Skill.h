#pragma once

#include "engine/core/Handler.h"
#include "plateform/battle/models/BattleReport.h"

class BattleView;

/// Plays skills: it runs the acts of their timelines, each at its time.
class Skill : public engine::Object {
 public:
  explicit Skill(BattleView& view) : view_(view) {}

  /// In place of the one that plays. `finished` is called at the end.
  void doSkill(const BattleAttack& attack, const engine::Callback& finished);
  /// What hasn't happened yet never will.
  void stopAllSkillAct();

 private:
  BattleView& view_;
};
