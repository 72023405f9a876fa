#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"

/// Drawings of art/moving whose groups move by themselves, such as faces and treasures.
class MovingPictures {
 public:
  explicit MovingPictures(std::string folder);

  /// The paths of the skeletons.
  std::vector<std::string> getPaths() const;
  void write(const std::string& path, const std::string& result) const;

 private:
  std::string folder_;
  engine::Value pictures_;
};
