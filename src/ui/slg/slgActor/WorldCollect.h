#pragma once

#include <array>
#include <memory>

#include "engine/scene/Scheduler.h"
#include "ui/slg/WorldRecords.h"
#include "ui/slg/slgActor/BaseActor.h"

/// A troop that gathers at a mine: two soldiers at work, and how far they have come.
class WorldCollect : public BaseActor {
 public:
  WorldCollect(const engine::Widget& item, SlgMapObjPool& pool);
  static bool canShow(const CollectInfo&) { return true; }
  void updateInfo(const CollectInfo& troop);
  void onReturn() override;

 private:
  void showSoldiers();
  void updateProgress();
  /// Of the player's own troop, which the server tells him of.
  void showOwnProgress();
  /// Precious mines award each stretch of time.
  void showPreciousProgress(std::int64_t mine);
  void showProgress(float percent, const std::string& text);

  CollectInfo troop_;
  std::array<std::shared_ptr<Spine>, 2> soldiers_;
  engine::Timer clock_;
};
