/*
 * Stands in for a video player: hands out an empty Video and lets the scheduler call `completed`
 * later, tied to that Video.
 */
#include "engine/system/Video.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"

namespace engine {

std::unique_ptr<Video> SilentVideoPlayer::play(const std::string& file, const Rect&, Callback completed) {
  printInfo("skips the video %s", file);
  auto video = std::make_unique<Video>();
  realTimeScheduler().after(0, {video.get(), [completed] { completed(); }});
  return video;
}

}  // namespace engine
