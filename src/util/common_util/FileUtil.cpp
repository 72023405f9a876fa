/*
 * Moves files and makes folders through the engine, or through the phone's own code where
 * `checkDirNew` runs on one.
 */
#include "util/common_util/FileUtil.h"

#include "engine/Engine.h"
#include "engine/system/Files.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"

namespace common_util {

bool renameFile(const std::string& source, std::string target, const std::string& suffix) {
  if (target.empty()) {
    target = source;
    // The last occurrence is cut out, wherever it stands: "a.zip.tmp" becomes "a.zip". Without one
    // the target equals the source, and nothing is moved.
    if (const auto at = source.rfind(suffix); at != std::string::npos) target.erase(at, suffix.size());
  }
  engine::Files& files = engine::files();
  return target != source && files.exists(source) && files.rename(source, target);
}

bool checkDir(const std::string& path) {
  // Noted before the folder is made, so false means it was missing, not that making it failed.
  const bool isThere = engine::files().exists(path);
  if (!isThere) engine::files().createDirectory(path);
  return isThere;
}

bool checkDirNew(const std::string& path) {
  if (!isPhone()) return checkDir(path);
  const bool isThere = engine::files().exists(path);
  if (!isThere) platform_util::makeDir(path);
  return isThere;
}

}  // namespace common_util
