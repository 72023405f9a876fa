#pragma once

#include <memory>

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"
#include "ui/slg/WorldRecords.h"
#include "ui/slg/slgActor/BaseActor.h"

/// A monster of the world map, or a treasure's chest. It fights for a while when a march arrives, and may die
/// of it.
class WorldMonster : public BaseActor {
 public:
  using BaseActor::BaseActor;
  static bool canShow(const MonsterInfo& monster);
  void updateInfo(const MonsterInfo& monster);
  int getObjSize() const override { return monster_.objSize; }
  engine::Callback getClick() const override;
  int getGridPos() const { return monster_.pos; }
  void onReturn() override;

  /// Attackers come from the left or from the right.
  void updateDir(bool isFromLeft);
  /// Fights; one that dies does so at the end, also when the fight runs already.
  void updateAckAction(bool dies);
  bool isInAck() const { return fight_.isRunning() || isWaitToDie_; }
  bool isWaitToDie() const { return isWaitToDie_; }
  /// Calls at the end of each fight, when one that dies has gone.
  void setAttackCallBack(engine::Handler<void(WorldMonster&)> over) { over_ = std::move(over); }

 private:
  void updateWithConfig();
  void addAperture(bool isShown);
  void endFight();
  void showDieEffect();

  MonsterInfo monster_;
  int kind_ = 0;  // an `SLG_MON_TYPE`
  bool isWaitToDie_ = false;
  engine::Timer fight_;
  engine::Handler<void(WorldMonster&)> over_;
  std::shared_ptr<Spine> halo_;
  std::shared_ptr<Spine> dust_;
};
