#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "config/SlgWorldMapConfig.h"

/// A piece of the world map, 10 × 10 tiles, from which the generator puts it together.
struct SlgMapTemplte {
  static constexpr const char* kFile = "config/SlgMapTemplte.lua";
  static constexpr int kTiles = 10;

  struct Element : SlgMapElement {  // stands in the template's own pixels
    int guid = 0;                   // its number within the template

    bool operator==(const Element&) const = default;
  };

  int id = 0;
  std::map<int, int> block;  // the tile's key within the template, and its flag
  std::vector<Element> element;

  bool operator==(const SlgMapTemplte&) const = default;
};

using SlgMapTempltes = std::map<int, SlgMapTemplte>;

/// Throws when a template can't be read.
SlgMapTempltes readMapTempltes(std::string_view text);
std::string writeMapTempltes(const SlgMapTempltes& templates);

/// The tile of a coordinate in map pixels. What stands up to 10 of them past a tile's anchor still belongs to
/// it.
int tileOfMapPos(double position);
/// Only what reads back as it was written takes the old file's place.
bool replaceMapFile(const std::string& path, const std::string& text);
