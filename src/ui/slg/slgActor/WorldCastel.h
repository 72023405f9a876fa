#pragma once

#include <memory>

#include "ui/slg/WorldRecords.h"
#include "ui/slg/slgActor/BaseActor.h"

/// A player's castle, with its prosperity and its shield. At his own the player sees who defends it, and at
/// those of his league he can offer his defence.
class WorldCastel : public BaseActor {
 public:
  WorldCastel(const engine::Widget& item, SlgMapObjPool& pool);
  static bool canShow(const CastleInfo&) { return true; }
  void updateInfo(const CastleInfo& castle);
  engine::Callback getClick() const override;

 protected:
  float calcNameContentWidth() const override;

 private:
  void showFigure();
  void showShield();
  /// Below the plate: who stands there, or a button that sends somebody.
  void showTroop();
  bool canHelp() const;
  void onAddTroop();

  CastleInfo castle_;
  std::shared_ptr<Spine> shield_;
};
