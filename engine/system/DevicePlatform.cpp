/*
 * Puts together the parts of a platform for the device that runs the program: clock, files, user
 * store, network, HTTP, sound, video and phone.
 */
#include "engine/system/DevicePlatform.h"

#include <filesystem>

#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/system/Network.h"
#include "engine/system/Phone.h"
#include "engine/system/Screen.h"
#include "engine/system/UserStore.h"
#include "engine/system/Video.h"

namespace engine {

std::string DeviceOptions::resourcesBesideProgram() {
  // A failed look-up gives an empty path, so the answer is then plain "res", relative to the
  // working directory.
  std::error_code ignored;
  return std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path() / "res";
}

Platform makeDevicePlatform(const DeviceOptions& options, std::unique_ptr<Clock> clock) {
  Platform platform;
  // Clock and files come first because later parts are built from them. The HTTP client keeps a
  // reference to the clock, which stays valid when the Platform moves, since the clock itself lies
  // on the heap.
  platform.clock = std::move(clock);
  platform.files = std::make_unique<Files>(options.resources, options.data);
  platform.userStore =
      std::make_unique<UserStore>(*platform.files, platform.files->getWritablePath() + "store.json");
  platform.network = makeNetwork();
  platform.http = makeHttp(*platform.clock);
  platform.audio = options.sound ? makeAudio(*platform.files) : std::make_unique<SilentAudio>();
  platform.videoPlayer = std::make_unique<SilentVideoPlayer>();
  platform.phone = std::make_unique<Phone>();
  return platform;
}

}  // namespace engine
