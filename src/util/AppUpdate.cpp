/*
 * Replaces the app's package or its native library, and restarts the client. A package or patch
 * must pass isAuthentic() before it is used, and a patched library must pass it again before it
 * takes the old one's place. updateSo() ends in doReStartGame() after a successful patch, unless
 * the caller declines.
 */
#include "util/AppUpdate.h"

#include "Client.h"
#include "ClientVersion.h"
#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"
#include "engine/system/Phone.h"
#include "util/FileDescription.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"

namespace platform_util {
namespace {

constexpr int kLibraryPatch = 4;

// Each step runs only if the one before has succeeded. The result is built under another name and
// the rename comes last, so a failure in the checks leaves the current library in place.
bool patchLibrary(const std::string& current, const std::string& patched, const std::string& patch) {
  return isAuthentic(patch) && engine::phone().applyPatch(kLibraryPatch, current, patched, patch) &&
         isAuthentic(patched) && fileRename(patched, current);
}

}  // namespace

void doReStartGame() {
  const std::string platform = engine::phone().getPlatform();
  if (platform == "android") {
    const auto restart = [] {
      // Only an explicit false makes the client reload by itself; any other answer counts as the
      // phone having taken over.
      if (callPhone("doReStartGame") == engine::Value(false)) Client::get().reload();
    };
    engine::realTimeScheduler().after(2, {Game, restart});
  } else if (platform == "ios") {
    Client::get().reload();
  } else {
    Client::get().restart();
  }
}

bool updateApp(const std::string& package) {
  if (!isAuthentic(package)) {
    engine::printRelease("%s isn't the maker's, and is deleted", package);
    engine::files().remove(package);
    return false;
  }
  return callPhone("updateApp", {package}) != engine::Value(false);
}

bool updateSo(bool noRestart) {
  const std::string folder = getUpdatePath() + "res/so/";
  const std::string patched = folder + "libgameNew.so";
  const std::string patch = folder + "libgame.patch";
  // Clears what an earlier run may have left under this name before a new result is written there.
  removeFile(patched);
  const bool isPatched = patchLibrary(folder + "libgame.so", patched, patch);
  if (!isPatched) {
    engine::printRelease("The native library stays as it is");
    removeFile(patched);
  }
  // The patch goes whether it worked or not, so the next call doesn't try the same one again.
  removeFile(patch);
  if (isPatched && !noRestart) doReStartGame();
  return isPatched;
}

void copyApkSoProcess() { callPhone("copyApkSoProcess"); }

void renameNewSoFile(const std::string& from, const std::string& to) {
  callPhone("renameNewSoFile", {from, to});
}

}  // namespace platform_util
