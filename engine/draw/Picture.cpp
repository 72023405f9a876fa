/*
 * Loads pictures by path and keeps them, so that a path is read once while its entry lasts. read()
 * prefers a file of double density, decodes it and makes the texture; load() stores the result,
 * even an empty one.
 */
#include "engine/draw/Picture.h"

#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/draw/Png.h"
#include "engine/system/Files.h"
#include "engine/system/Screen.h"

namespace engine {
namespace {

constexpr const char* kFineMark = "@2x";

std::string finePath(const std::string& path) {
  const std::size_t dot = std::min(path.rfind('.'), path.size());
  return path.substr(0, dot) + kFineMark + path.substr(dot);
}

Picture read(const std::string& path) {
  const std::string fine = finePath(path);
  const bool isFine = files().exists(fine);
  const auto file = files().read(isFine ? fine : path);
  const bool isSeen = !dynamic_cast<const SilentScreen*>(&screen());
  auto image = file ? readPng(*file, isSeen) : std::nullopt;
  if (!image) {
    printError("The picture %s %s", path, file ? "is broken" : "is missing");
    return {};
  }
  const auto texture = std::make_shared<Texture>(image->width, image->height);
  // With a SilentScreen the texture has its size but gets no pixels.
  if (isSeen) texture->update(0, 0, image->width, image->height, std::move(image->pixels));
  return {texture, {0, 0, texture->getSize().width, texture->getSize().height}, isFine ? 2.0F : 1.0F};
}

}  // namespace

Picture Pictures::load(const std::string& path) {
  if (path.empty()) return {};
  const auto found = pictures_.find(path);
  if (found != pictures_.end()) return found->second;
  // A failure is kept too, so its error isn't printed at every call.
  return pictures_[path] = read(path);
}

std::string Pictures::describe() const {
  constexpr double kBytesPerPixel = 4;
  double bytes = 0;
  std::size_t count = 0;
  for (const auto& [path, picture] : pictures_) {
    if (!picture) continue;
    ++count;
    bytes += picture.area.width * picture.area.height * kBytesPerPixel;
  }
  return formatText("%d pictures, %.1f MB", count, bytes / (1 << 20));
}

void Pictures::removeUnused() {
  // A count of 1 is the map's own hold. Failed pictures count 0 and go as well, so the next load()
  // tries them again.
  std::erase_if(pictures_, [](const auto& entry) { return entry.second.texture.use_count() <= 1; });
}

}  // namespace engine
