#pragma once

#include <string>

#include "engine/core/Object.h"

namespace engine {
class Node;
}
struct HomeViewConfigRow;
class Spine;

/// What stands at a place of the home view. It grows with its level, and shows how full it is and what is
/// done there. It is a part of the node in which it stands.
class BuildingFigure : public engine::Object {
 public:
  BuildingFigure(engine::Node& place, const HomeViewConfigRow& config);

  /// As the stores say.
  void refresh();
  /// Plays another effect in its place once.
  void playShow(const std::string& effect);
  /// It lights up in white and comes out of the dark again.
  void flash();

 private:
  std::string getAnimationName() const;
  void show(const std::string& effect);

  engine::Node& place_;
  const HomeViewConfigRow& config_;
  std::string shown_;
  engine::Weak<Spine> spine_;
  bool isPlaying_ = false;  // a show
};

/// Of the buildings of a place, the one at the highest level; 0 when there are none.
int getHighestBuilding(const HomeViewConfigRow& config);
