#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {

/// A video over the scene. It goes when this object goes.
class Video {
 public:
  virtual ~Video() = default;
};

class VideoPlayer {
 public:
  virtual ~VideoPlayer() = default;
  virtual std::unique_ptr<Video> play(const std::string& file, const Rect& area, Callback completed) = 0;
};

}  // namespace engine
