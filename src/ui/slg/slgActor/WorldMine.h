#pragma once

#include "ui/slg/WorldRecords.h"
#include "ui/slg/slgActor/BaseActor.h"

/// A mine, with the name of who gathers there.
class WorldMine : public BaseActor {
 public:
  using BaseActor::BaseActor;
  static bool canShow(const MineInfo& mine);
  void updateInfo(const MineInfo& mine);
  int getObjSize() const override { return mine_.objSize; }
  engine::Callback getClick() const override;
  /// Somebody begins or ends to gather.
  void updateCollectName();

 protected:
  float calcNameContentWidth() const override;

 private:
  MineInfo mine_;
};
