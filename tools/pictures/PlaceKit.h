#pragma once

#include <map>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"

/// Mountains, buildings and plants in the colours of the seven areas.
class PlaceKit {
 public:
  /// `art` is the folder of all drawings: some pieces are pictures of their own as well.
  explicit PlaceKit(const std::string& art);

  bool has(const std::string& piece) const { return pieces_.contains(piece); }
  /// A piece with its foot at a point.
  std::string put(const std::string& piece, int area, engine::Vec2 foot, double scale = 1) const;
  /// A piece alone.
  std::string drawPiece(const std::string& piece, int area) const;
  /// A colour of the first area's landscape as it is in another one.
  std::string tint(const std::string& color, int area) const;
  /// Where the stages of a chapter stand on its map.
  const engine::Value& getStages() const { return areas_["stages"]; }

 private:
  /// The drawing in the area's colours.
  std::string dye(const std::string& piece, int area) const;

  engine::Value areas_;
  std::map<std::string, std::string> pieces_;
};
