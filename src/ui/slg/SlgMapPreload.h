#pragma once

#include <string>
#include <vector>

#include "engine/anim/SkeletonData.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Scheduler.h"

/// Reads the pictures and skeletons of the world map, a few a frame, and keeps them: nothing is read while
/// the player moves over it.
class SlgMapPreload : public engine::Object {
 public:
  /// Calls once all are there.
  void start(const engine::Callback& done);

 private:
  /// Whatever a new kind of thing on the map shows gets its line here.
  void listAll();
  void addPicture(const std::string& path) { pictures_.push_back(path); }
  /// By the effect's name.
  void addSkeleton(const std::string& effect);
  void readSome();

  std::vector<std::string> pictures_;  // that are still to be read, as the next
  std::vector<std::string> skeletons_;
  std::vector<engine::Picture> keptPictures_;
  std::vector<engine::SkeletonDataPtr> keptSkeletons_;
  engine::Callback done_;
  engine::Timer tick_;
};
