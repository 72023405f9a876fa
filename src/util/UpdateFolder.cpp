#include "util/UpdateFolder.h"

#include <filesystem>
#include <vector>

#include "ClientVersion.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace UpdateFolder {
namespace {

namespace fs = std::filesystem;

/// An update has this name once it is complete. It keeps it until its last file has been moved, so the name
/// tells that there is a move to finish.
std::string getReadyPath() { return engine::files().getWritablePath() + "update.ready/"; }

bool move(const fs::path& from, const fs::path& to) {
  engine::Files& files = engine::files();
  std::error_code ignored;
  const bool isFolder = fs::is_directory(from, ignored);
  if (fs::is_directory(to, ignored) != isFolder && !files.remove(to)) return false;
  return isFolder ? files.createDirectory(to) : files.rename(from, to);
}

bool finishMove() {
  const fs::path ready = getReadyPath();
  std::error_code error;
  if (!fs::exists(ready, error)) return true;
  std::vector<fs::path> found;  // folders come before what they hold
  for (fs::recursive_directory_iterator entry(ready, error), end; !error && entry != end;
       entry.increment(error)) {
    found.push_back(entry->path());
  }
  if (error) engine::printRelease("Can't read %s: %s", ready.string(), error.message());
  for (const fs::path& path : found) {
    if (!move(path, getUpdatePath() / path.lexically_relative(ready))) return false;
  }
  return !error && engine::files().remove(ready);
}

}  // namespace

std::string getUnpackPath() { return engine::files().getWritablePath() + "update.part/"; }

bool moveIn() {
  return finishMove() && engine::files().rename(getUnpackPath(), getReadyPath()) && finishMove();
}

void recover() {
  if (!finishMove()) engine::printError("an update is in place only in part");
  engine::files().remove(getUnpackPath());
}

bool drop() {
  engine::Files& files = engine::files();
  if (!files.exists(getUpdatePath() + "Version.txt")) return false;
  engine::printError("The update to %s can't be used and is removed", gClientVersion);
  files.remove(getUpdatePath());
  files.createDirectory(getUpdatePath() + "res/");
  readClientVersion();
  return true;
}

}  // namespace UpdateFolder
