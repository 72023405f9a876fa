#pragma once

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"
#include "ui/slg/slgActor/BaseActor.h"
#include "util/Hold.h"

/// Where a treasure lies. It is dug out for two seconds, in which the HUD is locked; what turns up, the
/// server tells then.
class WorldTreasure : public BaseActor {
 public:
  WorldTreasure(const engine::Widget& item, SlgMapObjPool& pool);
  engine::Callback getClick() const override;
  /// Waits for the player.
  void updateInfo();
  void beginDigTreasureAction();
  /// From the beginning to what has turned up.
  bool isDigingTreasure() const { return isDiging_; }
  /// What has turned up, a row of `TreasureMapEventConfig`.
  void onEventTrigger(int event);
  /// Calls once a dig is over.
  void setDigCallBack(engine::Callback over) { over_ = std::move(over); }
  void onReturn() override;

 private:
  void dig(double dt);
  void onDigTreasureEnd();
  /// One of the two things has come that end a dig.
  void hear();
  void endDig();

  bool isDiging_ = false;
  double digTime_ = 0;
  engine::Timer clock_;
  int awaited_ = 0;
  engine::Timer ending_;
  engine::Timer prison_;
  Hold lock_;  // of the HUD
  engine::Callback over_;
};
