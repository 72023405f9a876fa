/*
 * Builds skeletons from pairs of files and shares each one through a map by path. `load` looks in
 * the map first and reads files only on a miss; what it got stays there, null included, until
 * `removeUnused` or `removeAll` drops it. Paths marked by `keep` outlast `removeUnused` even when
 * nobody else holds their skeleton.
 */
#include "engine/anim/Skeletons.h"

#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "engine/draw/Picture.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr const char* kSkeleton = ".skel";
constexpr const char* kAtlas = ".atlas";

/// A record from a JSON file, or nothing, with a log line.
std::optional<Value> readRecord(const std::string& path) {
  const auto file = files().read(path);
  auto value = file ? readJson(*file) : std::nullopt;
  if (value && value->isRecord()) return value;
  printError("The file %s %s", path, file ? "is broken" : "is missing");
  return std::nullopt;
}

SkeletonDataPtr read(const std::string& path) {
  const auto skeleton = readRecord(path + kSkeleton);
  const auto atlas = skeleton ? readRecord(path + kAtlas) : std::nullopt;
  // The atlas also stays empty when the skeleton failed, so this one check covers both files.
  if (!atlas) return nullptr;
  // The atlas names its picture as it lies in the same folder.
  const std::string folder = path.substr(0, path.rfind('/') + 1);
  // For "a/b" the folder is "a/"; without a slash, `npos + 1` wraps to 0 and the folder is empty.
  const Picture picture = pictures().load(folder + (*atlas)["picture"].toText());
  if (!picture) return nullptr;
  picture.texture->setShrinkable();
  return readSkeleton(path, *skeleton, *atlas, picture.texture);
}

}  // namespace

bool Skeletons::exists(const std::string& path) { return files().exists(path + kSkeleton); }

SkeletonDataPtr Skeletons::load(const std::string& path) {
  const auto found = skeletons_.find(path);
  if (found != skeletons_.end()) return found->second;
  // A failure is stored as null, so a broken file isn't read and logged again at each call.
  return skeletons_[path] = read(path);
}

void Skeletons::keep(const std::string& path, bool kept) {
  if (kept) {
    kept_.insert(path);
  } else {
    kept_.erase(path);
  }
}

void Skeletons::removeUnused() {
  std::erase_if(skeletons_, [this](const auto& entry) {
    // A count of 1 is the map's own share. Null counts 0, so a failed path goes too and is tried
    // anew at the next `load`.
    return entry.second.use_count() <= 1 && !kept_.contains(entry.first);
  });
}

}  // namespace engine
