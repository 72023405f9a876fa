#pragma once

#include <memory>

#include "engine/scene/Node.h"
#include "plateform/battle/models/BattleReport.h"
#include "plateform/battle/models/SkillTimeline.h"

class BattleActor;

/// The enemies in the field: their leader behind, and in the middle the companion whose turn it is, or the
/// boss.
class BattleCircle : public engine::Node {
 public:
  BattleCircle();

  BattleActor* getPlayer() const { return player_.get(); }
  /// Null when nobody stands there.
  BattleActor* getMainRole() const { return main_.get(); }
  /// The first enemy steps into the middle.
  void showFirst();
  /// The next one takes his place, or nobody. Answers who it is.
  const BattleAttendant* changeToNext();

  // --- what happens to side B: to the boss, or else to the leader ---
  void enemyHurt(const HurtLook& look = {});
  void enemyDodge();
  void enemyDie();
  // --- to all of its figures ---
  void enemyNihility(bool on);
  void enemyFreeze(bool on);

 private:
  std::shared_ptr<BattleActor> player_;
  std::shared_ptr<BattleActor> main_;
};
