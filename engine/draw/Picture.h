#pragma once

#include <map>
#include <string>

#include "engine/draw/Texture.h"

namespace engine {

/// What a node shows: a texture or a part of it, with the size that it has in design units.
struct Picture {
  TexturePtr texture;
  Rect area;          ///< In pixels from the texture's top left corner.
  float density = 1;  ///< Pixels to a design unit.

  explicit operator bool() const { return texture != nullptr; }
  bool operator==(const Picture&) const = default;
  Size getSize() const { return {area.width / density, area.height / density}; }
};

/// The pictures of image files by path.
class Pictures {
 public:
  /// "a/b.png" is also found as "a/b@2x.png", a picture with twice as many pixels. A missing or broken file
  /// gives an empty picture, with a log line for each path; an empty path is none.
  Picture load(const std::string& path);
  /// Forgets the pictures that nobody shows.
  void removeUnused();
  /// How many there are, and the room that they take.
  std::string describe() const;
  /// Forgets all, so that files are read anew; nodes that show one keep it.
  void removeAll() { pictures_.clear(); }

 private:
  std::map<std::string, Picture> pictures_;
};

}  // namespace engine
