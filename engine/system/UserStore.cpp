/*
 * Holds the values in memory and writes them all as JSON at each change. Every use tries load
 * again until the file was read or found missing; until then changes stay in memory.
 */
#include "engine/system/UserStore.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace engine {

UserStore::UserStore(Files& files, std::string path) : files_(files), path_(std::move(path)) { load(); }

const Value& UserStore::get(std::string_view key) {
  load();
  return values_[key];
}

void UserStore::set(std::string_view key, Value value) {
  load();
  if (values_[key] == value && values_[key].kind() == value.kind()) return;
  values_.set(key, std::move(value));
  if (isLoaded_) files_.write(path_, writeJson(values_));
}

void UserStore::load() {
  if (isLoaded_) return;
  std::string text;
  const std::error_code error = readFile(path_, text);
  const bool isNew = error == std::errc::no_such_file_or_directory;
  if (error && !isNew) return printRelease("Can't read %s now: %s", path_, error.message());
  isLoaded_ = true;
  if (isNew) return;
  auto stored = readJson(text);
  if (!stored || !stored->isRecord()) {
    files_.setAside(path_);
    return;
  }
  // Values set before the file could be read are newer and go over the stored ones. `isLoaded_` is
  // already true, so set writes them.
  const Value meanwhile = std::exchange(values_, std::move(*stored));
  for (const auto& [key, value] : meanwhile.fields()) set(key, value);
}

}  // namespace engine
