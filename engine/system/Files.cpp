/*
 * Finds, reads and changes files for the client. Names go through the search paths, front to back,
 * and each hit is remembered in `found_`; changes to the search paths, moves and removals clear
 * that memory. A write fills a neighbouring file first and then goes through `rename`, so readers
 * of the target meet the old content or the new.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/system/FileWriter.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// Gives a folder one spelling: in the working directory /game, "res/../data" becomes
// "/game/data/". The closing slash lets names be appended directly, and `removeSearchPath` relies
// on the equal spelling to find its entry.
std::string asFolder(const fs::path& path) {
  std::string folder = fs::absolute(path).lexically_normal().string();
  if (!folder.ends_with('/')) folder += '/';
  return folder;
}

bool succeeded(const char* deed, const std::string& path, const std::error_code& error) {
  if (error) printRelease("%s %s: %s", deed, path, error.message());
  return !error;
}

// Has to be called right after the failed call, before another one changes errno.
std::error_code lastError() { return {errno, std::generic_category()}; }

}  // namespace

std::error_code readFile(const std::string& path, std::string& content) {
  content.clear();
  const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return lastError();
  std::array<char, 1 << 16> piece;
  ssize_t size = 0;
  while ((size = ::read(file, piece.data(), piece.size())) > 0) {
    content.append(piece.data(), static_cast<std::size_t>(size));
  }
  // Taken before the file is closed, as closing may change errno. After a failed read, `content`
  // keeps the pieces that came before it.
  const std::error_code error = size < 0 ? lastError() : std::error_code();
  ::close(file);
  return error;
}

Files::Files(const std::string& resourcePath, const std::string& writablePath)
    : resourcePath_(asFolder(resourcePath)),
      writablePath_(asFolder(writablePath)),
      searchPaths_{resourcePath_} {
  createDirectory(writablePath_);
}

void Files::addSearchPathInFront(const std::string& path) {
  // Joining with an absolute path drops the resource path, so such a path is used as given. The
  // cache must go because the new folder may hide files that were found elsewhere.
  searchPaths_.insert(searchPaths_.begin(), asFolder(fs::path(resourcePath_) / path));
  purgeCache();
}

void Files::removeSearchPath(const std::string& path) {
  std::erase(searchPaths_, asFolder(fs::path(resourcePath_) / path));
  purgeCache();
}

// Only hits are remembered. A name that was missing is searched again at the next call, so a new
// file is found without a purge, while a remembered path isn't checked again.
std::string Files::getFullPath(std::string_view name) const {
  if (name.empty()) return {};
  std::error_code ignored;
  if (name.front() == '/') return fs::exists(name, ignored) ? std::string(name) : std::string();
  std::string key(name);
  if (const auto known = found_.find(key); known != found_.end()) return known->second;
  for (const std::string& folder : searchPaths_) {
    std::string path = folder + key;
    if (!fs::exists(path, ignored)) continue;
    found_.emplace(std::move(key), path);
    return path;
  }
  return {};
}

std::optional<std::string> Files::read(std::string_view name) const {
  const std::string path = getFullPath(name);
  std::string content;
  if (path.empty() || !succeeded("Can't read", path, readFile(path, content))) return std::nullopt;
  return content;
}

std::optional<std::int64_t> Files::getSize(std::string_view name) const {
  std::error_code error;
  // An unknown name gives an empty path, for which the size can't be had, so it ends as nothing
  // too.
  const auto size = fs::file_size(getFullPath(name), error);
  if (error) return std::nullopt;
  return static_cast<std::int64_t>(size);
}

bool Files::write(const std::string& path, std::string_view content) {
  // Lies in the target's folder, so that the move is normally within one disk and replaces the
  // target in one step.
  const std::string fresh = path + ".new";
  FileWriter file(fresh);
  file.write(content);
  if (succeeded("Can't write", path, file.finish())) return rename(fresh, path);
  std::error_code ignored;
  fs::remove(fresh, ignored);
  return false;
}

bool Files::createDirectory(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  return succeeded("Can't create the folder", path, error);
}

bool Files::rename(const std::string& from, const std::string& to) {
  std::error_code error;
  fs::rename(from, to, error);
  // A move can't cross disks, so the file is first copied beside the target and then renamed
  // there. Afterwards the source is removed if this worked, and the copy if it didn't.
  if (error == std::errc::cross_device_link) {
    const std::string fresh = to + ".new";
    fs::copy_file(from, fresh, fs::copy_options::overwrite_existing, error);
    if (!error) fs::rename(fresh, to, error);
    std::error_code ignored;
    fs::remove(error ? fresh : from, ignored);
  }
  purgeCache();
  return succeeded("Can't move to", to, error);
}

bool Files::remove(const std::string& path) {
  std::error_code error;
  fs::remove_all(path, error);
  purgeCache();
  return succeeded("Can't remove", path, error);
}

bool Files::setAside(const std::string& path) {
  printRelease("%s can't be used and is set aside as %s.broken", path, path);
  return rename(path, path + ".broken");
}

}  // namespace engine
