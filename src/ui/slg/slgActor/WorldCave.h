#pragma once

#include <memory>

#include "ui/slg/WorldRecords.h"
#include "ui/slg/slgActor/BaseActor.h"

/// A cave of the contest. Until that begins it is whole and shielded, whatever its record says.
class WorldCave : public BaseActor {
 public:
  using BaseActor::BaseActor;
  static bool canShow(const CaveInfo& cave);
  void updateInfo(const CaveInfo& cave);
  int getObjSize() const override { return cave_.objSize; }
  engine::Callback getClick() const override;
  /// It has lost hit points, or won some.
  void onCaveHpChange(std::int64_t before, std::int64_t change);
  void onReturn() override;

 private:
  void updateHp(std::int64_t current);
  void updateSafeSpine();

  CaveInfo cave_;
  bool isOpen_ = false;
  std::shared_ptr<Spine> shield_;
};
