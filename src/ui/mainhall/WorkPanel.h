#pragma once

#include "engine/core/Object.h"
#include "ui/mainhall/BuildingWork.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

/// At a building of the home view: how far its job has come, what ends the job for free, and what can be
/// collected. It is a part of its panel, which the layout includes as `ui/mainhall/workPanel.xml`.
class WorkPanel : public engine::Object {
 public:
  WorkPanel(engine::Node& panel, int place);

  /// As of now. A place that isn't open yet shows nothing.
  void show(bool isOpen);
  const BuildingWork& getWork() const { return work_; }
  /// Or opens the training ground, whoever is wanted there.
  void collect();

 private:
  engine::Widget& panel_;
  int place_;
  BuildingWork work_;
};
