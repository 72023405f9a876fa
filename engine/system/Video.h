#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {

/// A video over the scene. It goes when this object goes, and then doesn't report its end any more.
class Video : public Object {};

class VideoPlayer {
 public:
  virtual ~VideoPlayer() = default;
  virtual std::unique_ptr<Video> play(const std::string& file, const Rect& area, Callback completed) = 0;
};

/// Shows nothing: every video has ended on the next frame.
class SilentVideoPlayer : public VideoPlayer {
 public:
  std::unique_ptr<Video> play(const std::string& file, const Rect& area, Callback completed) override;
};

}  // namespace engine
