#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/anim/SkeletonData.h"

namespace engine {

/// The skeletons of files by path, without extension: "a/b" lies in "a/b.skel" and "a/b.atlas". They stay
/// until `removeUnused`, so that what shows again soon isn't read again.
class Skeletons {
 public:
  /// Null, with a log line, when a file is missing or broken.
  SkeletonDataPtr load(const std::string& path);
  /// Whether there is a file for the path.
  static bool exists(const std::string& path);
  /// Forgets the skeletons that nobody shows, but for those that are kept.
  void removeUnused();
  void keep(const std::string& path, bool kept);
  /// Forgets all, so that files are read anew; nodes that show one keep it.
  void removeAll() { skeletons_.clear(); }

 private:
  std::map<std::string, SkeletonDataPtr> skeletons_;
  std::set<std::string> kept_;
};

}  // namespace engine
