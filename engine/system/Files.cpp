#include "engine/system/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::string asFolder(const fs::path& path) {
  std::string folder = fs::absolute(path).lexically_normal().string();
  if (!folder.ends_with('/')) folder += '/';
  return folder;
}

bool succeeded(const char* deed, const std::string& path, const std::error_code& error) {
  if (error) printRelease("%s %s: %s", deed, path, error.message());
  return !error;
}

std::error_code lastError() { return {errno, std::generic_category()}; }

}  // namespace

std::error_code writeFile(const std::string& path, std::string_view content) {
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return lastError();
  std::error_code error;
  while (!content.empty() && !error) {
    const ssize_t written = ::write(file, content.data(), content.size());
    if (written >= 0) {
      content.remove_prefix(static_cast<std::size_t>(written));
    } else if (errno != EINTR) {
      error = lastError();
    }
  }
  if (!error && ::fsync(file) != 0) error = lastError();
  if (::close(file) != 0 && !error) error = lastError();
  return error;
}

Files::Files(const std::string& resourcePath, const std::string& writablePath)
    : resourcePath_(asFolder(resourcePath)),
      writablePath_(asFolder(writablePath)),
      searchPaths_{resourcePath_} {
  createDirectory(writablePath_);
}

void Files::addSearchPathInFront(const std::string& path) {
  searchPaths_.insert(searchPaths_.begin(), asFolder(fs::path(resourcePath_) / path));
  purgeCache();
}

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
  const auto size = getSize(name);
  if (!size) return std::nullopt;
  const std::string path = getFullPath(name);
  std::ifstream file(path, std::ios::binary);
  std::string content(static_cast<std::size_t>(*size), '\0');
  file.read(content.data(), *size);
  if (!file && !file.eof()) {
    printRelease("Can't read %s", path);
    return std::nullopt;
  }
  content.resize(static_cast<std::size_t>(file.gcount()));
  return content;
}

std::optional<std::int64_t> Files::getSize(std::string_view name) const {
  std::error_code error;
  const auto size = fs::file_size(getFullPath(name), error);
  if (error) return std::nullopt;
  return static_cast<std::int64_t>(size);
}

bool Files::write(const std::string& path, std::string_view content) {
  const std::string fresh = path + ".new";
  if (succeeded("Can't write", path, writeFile(fresh, content))) return rename(fresh, path);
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
  if (error == std::errc::cross_device_link) {
    const std::string fresh = to + ".new";
    fs::copy_file(from, fresh, fs::copy_options::overwrite_existing, error);
    if (!error) fs::rename(fresh, to, error);
    if (!error) fs::remove(from, error);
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
