#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "data/tables/TableBase.h"

/// A piece of scenery: its kind, a key of `SlgMapElementConfig`, and where it stands, in map pixels.
struct SlgMapElement {
  int element_id = 0;
  float posX = 0;
  float posY = 0;

  bool operator==(const SlgMapElement&) const = default;
};

/// The ground of the world map: why tiles are blocked, and the scenery. The build makes its file from the
/// templates of `SlgMapTemplte`.
class SlgWorldMapConfigTable : public TableBase {
 public:
  SlgWorldMapConfigTable() : TableBase("SlgWorldMapConfig", "data_world_map.lua") {}

  /// An `SLG_MAP_BLOCK_FLAG`; 0 for free ground and where there is no tile.
  int getBlock(int key) const;
  std::span<const SlgMapElement> getElement(int key) const;

 private:
  /// Throws when the text is cut off; lines that make no sense are named in the log.
  std::function<void()> readNewRows(std::string_view text) override;

  std::vector<std::uint8_t> blocks_;          // by tile
  std::vector<SlgMapElement> elements_;       // tile after tile
  std::vector<std::uint32_t> firstElements_;  // by tile, and one more for the end
};

extern SlgWorldMapConfigTable SlgWorldMapConfig;
