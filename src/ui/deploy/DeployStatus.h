#pragma once

#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"
#include "types/DeployType.h"
#include "ui/common/PowerBanner.h"
#include "ui/deploy/HaloRow.h"

class DelegateDeploy;
namespace engine {
class Widget;
}

/// What the lineup screen tells of the lineup as a whole: power, initiative, resonance and soldiers. Whatever
/// has grown with the last change rises up.
class DeployStatus : public engine::Object {
 public:
  /// The panel is the screen's main one.
  DeployStatus(engine::Widget& panel, DelegateDeploy& lineup, const DeployParams& params);

  /// All of it, after a change.
  void show();
  void showSoldiers();
  /// Takes the missing soldiers along.
  void addSoldiers();

 private:
  void showHalo();
  void showPower();
  void showChanges();
  void showNewSoldiers(std::int64_t count, std::size_t companions);
  void raise(const std::string& words, engine::Vec2 place, bool isGain = true, float range = 50);

  engine::Widget& panel_;
  DelegateDeploy& lineup_;
  const DeployParams params_;
  std::vector<engine::Widget*> positions_;
  HaloRow halo_;
  PowerBanner banner_;
  std::int64_t power_ = 0;  // that shows
};
