#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "plateform/battle/models/BattleReport.h"
#include "plateform/battle/models/SkillTimeline.h"

class BattleActor;
class BattleCircle;
class BattleView;

/// The figures of both sides, and how they take part: the leaders, the enemy in the middle, and the own
/// companion while it attacks.
class BattleFigures : public engine::Object {
 public:
  explicit BattleFigures(BattleView& view);
  ~BattleFigures() override;

  BattleCircle& getEnemyCircle() const { return *circle_; }
  /// Who stands for a side: its leader, or the boss.
  BattleActor* getShowPlayer(SideEnum::Type side) const;
  /// The companion in the field; null when there is none.
  BattleActor* getMainRoleSpine(SideEnum::Type side) const;

  // --- the opening ---
  /// The leaders make way for the cards.
  void stepAside();
  void initMiddleRole();

  // --- attacks ---
  void changeMiddleRole(SideEnum::Type side);
  /// The leader sends a card out. Answers how long he takes for it.
  double sendCard(SideEnum::Type side);
  /// The attacker comes forward, strikes and leaves, as its skill says.
  void onShowBegin(const BattleAttack& attack, const TimelineAct& act);
  void onAttack(const BattleAttack& attack);
  void onShowEnd(const BattleAttack& attack, const TimelineAct& act);
  /// A blow lands: the figure reacts, and the numbers rise.
  void showHurt(const TimelineAct& act, const BattleDamage& damage);
  /// The leader of a side is dimmed while one of its cards is out: 1 is the usual look.
  void setLeaderLight(SideEnum::Type side, float light);
  /// The beaten side falls.
  void onDie(SideEnum::Type side);

 private:
  BattleActor& getLeader(SideEnum::Type side) const;
  void showCompanion(const BattleAttack& attack, const TimelineAct& act);
  /// Whoever helps his own side makes room, so that those whom he helps are seen.
  static void makeRoom(BattleActor& helper, SideEnum::Type side);

  BattleView& view_;
  std::shared_ptr<BattleCircle> circle_;
  std::shared_ptr<BattleActor> leader_;  // the player's
  engine::Vec2 home_;                    // where he stands during the battle
  engine::Weak<BattleActor> companion_;  // the player's, while it attacks
};
