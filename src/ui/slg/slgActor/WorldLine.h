#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"
#include "ui/slg/WorldRecords.h"

namespace engine {
class FlowingSprite;
class Node;
}  // namespace engine
class SlgMapObjPool;
class Spine;

/// A march on the world map: a strip from its start to its target, below all that stands there, and some
/// soldiers who walk along it. At the end they may fight.
class WorldLine : public engine::Object {
 public:
  WorldLine(engine::Node& layer, SlgMapObjPool& pool);
  ~WorldLine() override;

  /// As far as it has come by now. Those who have just fought set out from there, though their time has
  /// begun.
  void updateInfo(const LineInfo& line, bool fromStart = false);
  /// The soldiers surround the target and fight for a while.
  void updateAckAction(engine::Callback over);
  bool isInAck() const { return isFighting_; }

 private:
  void updateLine();
  void placeSoldiers(double passed);
  void addActor(const char* name, const std::string& animation, float behind);
  /// Nobody stands there any more.
  void clearActors();
  void endFight();

  SlgMapObjPool& pool_;
  std::shared_ptr<engine::FlowingSprite> strip_;
  std::shared_ptr<engine::Node> troop_;         // stands where its leader does
  std::vector<std::shared_ptr<Spine>> actors_;  // soldiers, and behind them what they bring home
  LineInfo line_;
  engine::Vec2 start_;  // of the layer
  engine::Vec2 way_;
  bool isFighting_ = false;
  engine::Timer fight_;
  engine::Callback over_;
};
