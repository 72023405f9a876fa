#pragma once

#include <memory>

#include "engine/scene/Node.h"
#include "plateform/battle/models/BattleReport.h"
#include "plateform/battle/models/SkillTimeline.h"

class BattleActor;
class BattleView;

/// The enemies in the field: their leader behind, and in the middle the companion whose turn it is, or the
/// boss.
class BattleCircle : public engine::Node {
 public:
  explicit BattleCircle(BattleView& view);

  /// Their leader, whom a boss hides.
  BattleActor* getPlayer() const { return player_.get(); }
  /// The companion who has stood in the middle last, or the boss.
  int getCurrentTid() const { return companion_; }
  /// Null when nobody stands there.
  BattleActor* getMainRole() const { return main_.get(); }
  /// The leader makes way for the cards.
  void stepAside();
  /// The first enemy steps into the middle. Companions stay unseen until their card has flown there.
  void showFirst();
  /// The next one takes his place, or nobody. Answers who it is.
  const BattleAttendant* changeToNext();
  /// After an attack, to where he stood.
  void stepBack(double seconds);
  /// He leaves, to attack again later: a single companion.
  void leaveForAWhile();

  // --- what happens to side B: to the boss, or else to the leader ---
  void enemyHurt(const HurtLook& look = {});
  void enemyDodge();
  // --- to all of its figures ---
  void enemyNihility(bool on, double seconds);
  void enemyFreeze(bool on);

 private:
  /// Who takes the blows.
  BattleActor* getTarget() const { return isBoss_ ? main_.get() : player_.get(); }
  void addRole(const BattleAttendant& enemy);
  void callForAll(const std::function<void(BattleActor&)>& function) const;

  BattleView& view_;
  const bool isBoss_;
  std::shared_ptr<BattleActor> player_;
  std::shared_ptr<BattleActor> main_;
  int companion_ = 0;
};
