#include "util/UpdateFolder.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>
#include <vector>

#include "ClientVersion.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Archive.h"
#include "engine/system/FileWriter.h"
#include "engine/system/Files.h"
#include "util/FileDescription.h"

namespace UpdateFolder {
namespace {

namespace fs = std::filesystem;

/// An update has this name once it is complete. It keeps it until its last file has been moved, so the name
/// tells that there is a move to finish.
std::string getReadyPath() { return engine::files().getWritablePath() + "update.ready/"; }
/// Likewise, this name tells that there is something to remove.
std::string getDroppedPath() { return engine::files().getWritablePath() + "update.dropped/"; }
/// Holds the signed descriptions of what was moved in.
std::string getSignedPath() { return getUpdatePath() + "signed/"; }

/// All that the folder holds; folders come before what is in them. Nothing when it can't be read.
std::optional<std::vector<fs::path>> list(const fs::path& folder) {
  std::vector<fs::path> found;
  std::error_code error;
  for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
       entry.increment(error)) {
    found.push_back(entry->path());
  }
  if (!error || error == std::errc::no_such_file_or_directory) return found;
  engine::printRelease("Can't read %s: %s", folder.string(), error.message());
  return std::nullopt;
}

bool isFolder(const fs::path& path) {
  std::error_code ignored;
  return fs::is_directory(path, ignored);
}

/// Says which version is there, so it comes last.
bool isMark(const fs::path& file) {
  return file.filename() == "Version.txt" || file.parent_path().filename() == "subPkgVerFile";
}

fs::path getTarget(const fs::path& path, const fs::path& folder) {
  return getUpdatePath() / path.lexically_relative(folder);
}

/// Folders need room on the disk; files that are only moved don't. A file in whose place one comes goes once
/// the update is complete: until then the one before must stay whole.
bool makeFolders(const fs::path& folder, bool isComplete) {
  engine::Files& files = engine::files();
  const auto make = [&](const fs::path& path) {
    const fs::path target = getTarget(path, folder);
    if (!isFolder(path) || isFolder(target)) return true;
    std::error_code ignored;
    const bool isTaken = fs::exists(target, ignored) || !isFolder(target.parent_path());
    if (isTaken && !isComplete) return true;
    return files.remove(target) && files.createDirectory(target);
  };
  const auto found = list(folder);
  return found && std::ranges::all_of(*found, make);
}

bool finishMove() {
  engine::Files& files = engine::files();
  const fs::path ready = getReadyPath();
  if (!files.exists(ready.string())) return true;
  auto found = list(ready);
  if (!found || !makeFolders(ready, true)) return false;
  std::stable_partition(found->begin(), found->end(), [](const fs::path& path) { return !isMark(path); });
  for (const fs::path& path : *found) {
    if (isFolder(path)) continue;
    const fs::path target = getTarget(path, ready);
    if (isFolder(target) && !files.remove(target)) return false;
    if (!files.rename(path, target)) return false;
  }
  return files.remove(ready);
}

bool finishDrop() {
  engine::Files& files = engine::files();
  return !files.exists(getDroppedPath()) || (files.remove(getReadyPath()) && files.remove(getDroppedPath()));
}

/// Whether the files that the client can't do without are as the maker has signed them. Where several updates
/// have brought a file, the newest one counts: a mixture of two is no update.
bool isWhole() {
  const auto descriptions = list(getSignedPath());
  if (!descriptions) return false;
  struct Newest {
    std::string version;
    std::vector<FileDescription> files;  // updates of one version may bring it more than once
  };
  std::map<std::string, Newest> newest;
  for (const fs::path& description : *descriptions) {
    const auto update = FileDescription::read(engine::files().read(description.string()).value_or(""));
    if (!update) return false;
    for (const FileDescription& file : update->needed) {
      auto& [version, files] = newest[file.path];
      if (isOlderVersion(update->version, version)) continue;
      if (isOlderVersion(version, update->version)) files.clear();
      version = update->version;
      files.push_back(file);
    }
  }
  return std::ranges::all_of(newest, [](const auto& entry) {
    return std::ranges::any_of(entry.second.files, [](const FileDescription& file) {
      return file.check(getUpdatePath() + file.path).empty();
    });
  });
}

}  // namespace

std::string getUnpackPath() { return engine::files().getWritablePath() + "update.part/"; }

std::string unpack(const std::string& archive, const FileDescription& description,
                   const std::string& folder) {
  fs::remove_all(folder);
  std::string problem = engine::unpackArchive(archive, folder);
  for (const FileDescription& file : description.needed) {
    if (problem.empty()) problem = file.check(folder + file.path);
  }
  if (problem.empty() && !description.needed.empty()) {
    fs::create_directory(folder + "signed");
    engine::FileWriter kept(folder + "signed/" + description.sha256);
    kept.write(description.text);
    if (const std::error_code error = kept.finish()) problem = error.message();
  }
  if (!problem.empty()) fs::remove_all(folder);
  return problem;
}

bool moveIn() {
  engine::Files& files = engine::files();
  const bool isReady = finishDrop() && finishMove() && makeFolders(getUnpackPath(), false) &&
                       files.rename(getUnpackPath(), getReadyPath());
  if (!isReady) files.remove(getUnpackPath());
  return isReady && finishMove();
}

void recover() {
  engine::files().remove(getUnpackPath());
  if (!finishDrop() || !finishMove()) {
    drop("is in place only in part");
  } else if (!isWhole() && !isWhole()) {  // the reading may have failed, not the file
    drop("is damaged");
  } else if (isOlderVersion(readUpdateVersion(), ClientAppVersion)) {
    drop("is older than the app");
  }
}

bool drop(const std::string& reason) {
  engine::Files& files = engine::files();
  const auto found = list(getUpdatePath());
  if (found && std::ranges::all_of(*found, isFolder)) return false;
  engine::printRelease("The update to %s %s, and is removed", readUpdateVersion(), reason);
  if (finishDrop() && files.rename(getUpdatePath(), getDroppedPath())) {
    finishDrop();
    files.createDirectory(getUpdatePath() + "res/");
  } else {
    files.removeSearchPath(getUpdatePath());
    files.removeSearchPath(getUpdatePath() + "res/");
  }
  readClientVersion();
  return true;
}

}  // namespace UpdateFolder
