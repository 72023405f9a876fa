#pragma once

#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "plateform/battle/models/SkillTimeline.h"
#include "plateform/battle/views/BattleSide.h"

namespace engine {
class Node;
}

/// Plays skills: it runs the acts of their timelines, each at its time.
class Skill : public engine::Object {
 public:
  explicit Skill(BattleView& view);

  /// In place of the one that plays. `finished` is called at the end.
  void doSkill(const BattleAttack& attack, const engine::Callback& finished);
  /// What hasn't happened yet never will.
  void stopAllSkillAct();

 private:
  /// Does nothing once the battle is over.
  void doAct(const BattleAttack& attack, const TimelineAct& act);
  void end();
  /// For skills that don't say when they end: whatever they haven't shown happens at once.
  void endUnfinished();

  // --- kinds of acts ---
  using ActHandler = void (Skill::*)(const BattleAttack&, const TimelineAct&);
  static ActHandler getHandler(const std::string& kind);
  void handleShowBegin(const BattleAttack& attack, const TimelineAct& act);
  void handleShowEnd(const BattleAttack& attack, const TimelineAct& act);
  void handlePullBegin(const BattleAttack& attack, const TimelineAct& act);
  void handlePullEnd(const BattleAttack& attack, const TimelineAct& act);
  void handleAtk(const BattleAttack& attack, const TimelineAct& act);
  void handleControler(const BattleAttack& attack, const TimelineAct& act);
  void handleHurt(const BattleAttack& attack, const TimelineAct& act);
  void handleNextSkill(const BattleAttack& attack, const TimelineAct& act);

  // --- effects ---
  void runEffects(const std::vector<SkillEffect>& effects, engine::Node& layer, const BattleAttack& attack,
                  const std::string& kind);
  static void runEffect(const SkillEffect& effect, engine::Node& layer, std::optional<engine::Vec2> place);
  static void runParticleEffect(const SkillEffect& effect, engine::Node& layer);

  BattleView& view_;
  engine::Node& scene_;  // for effects that belong to neither side
  std::shared_ptr<engine::Node> acts_;
  engine::Callback finished_;
  bool hasShownEnd_ = false;
};
