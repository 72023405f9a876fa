/*
 * Composes the whole world map from templates and writes it out as a Lua table for the client and
 * an Erlang module for the server. Composer flags function buildings and areas first, then lays a
 * template on each cell that has one; the order matters, as a template's blocks fill just
 * unflagged tiles and its scenery is tested against the borders. GenSlgBigMap reads the templates,
 * composes once and passes the same map to both writers.
 */
#include "ui/slgMapEdite/GenSlgBigMap.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "config/SlgFuncBuildingConfig.h"
#include "config/SlgMapConfig.h"
#include "config/SlgMapElementConfig.h"
#include "config/WorldAreaConfig.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "types/SlgType.h"

namespace {

class Composer {
 public:
  SlgBigMap compose(const SlgMapTempltes& templates) {
    flagFunctionBuildings();
    flagAreas();
    for (int x = 1; x <= SlgMapConfigTable::kCells; ++x) {
      for (int y = 1; y <= SlgMapConfigTable::kCells; ++y) {
        const auto found = templates.find(SlgMapConfig.grid(x, y));
        // Cells count from 1 in the table but from 0 as offsets, so cell (1, 1) starts at tile
        // offset (0, 0).
        if (found != templates.end()) addTemplate(found->second, x - 1, y - 1);
      }
    }
    // The result is moved out, so a Composer serves for one map.
    return std::move(map_);
  }

 private:
  // Writes over an earlier flag and ignores tiles outside the world. getFlag gives 0 for those as
  // well as for unflagged ones.
  void setFlag(int x, int y, int flag) {
    if (isSlgGrid(x, y)) map_.block[convetGridToKey(x, y)] = flag;
  }
  int getFlag(int x, int y) const {
    const auto found = isSlgGrid(x, y) ? map_.block.find(convetGridToKey(x, y)) : map_.block.end();
    return found == map_.block.end() ? 0 : found->second;
  }

  void flagFunctionBuildings() {
    for (const std::int64_t id : SlgFuncBuildingConfig.getIds()) {
      const auto& building = *SlgFuncBuildingConfig.find(id);
      if (building.pos.size() != 2) continue;
      for (const auto& [dx, dy] : building.block) {
        // The offsets count from the building's position: at (100, 200), an offset of (-1, 2)
        // flags tile (99, 202).
        setFlag(static_cast<int>(building.pos[0] + dx), static_cast<int>(building.pos[1] + dy),
                SLG_MAP_BLOCK_FLAG::funcBuiding);
      }
    }
  }

  /// Each area's outermost tiles are its border; the innermost area is covered by clouds.
  void flagAreas() {
    for (const std::int64_t id : WorldAreaConfig.getIds()) {
      const auto& area = *WorldAreaConfig.find(id);
      if (area.start_pos.size() != 2 || area.end_pos.size() != 2) continue;
      const SlgGrid start{static_cast<int>(area.start_pos[0]), static_cast<int>(area.start_pos[1])};
      const SlgGrid end{static_cast<int>(area.end_pos[0]), static_cast<int>(area.end_pos[1])};
      for (int x = start.x; x <= end.x; ++x) {
        for (int y = start.y; y <= end.y; ++y) {
          // An area from (1, 1) to (4, 4) has 16 tiles, of which 12 are border and 4 lie inside.
          const bool border = x == start.x || x == end.x || y == start.y || y == end.y;
          if (border) {
            setFlag(x, y, SLG_MAP_BLOCK_FLAG::splitBlock);
          } else if (id == SpeicialAreaId) {
            setFlag(x, y, SLG_MAP_BLOCK_FLAG::cloudBlock);
          }
        }
      }
    }
  }

  void addTemplate(const SlgMapTemplte& from, int cellX, int cellY) {
    const SlgGrid offset{cellX * SlgMapTemplte::kTiles, cellY * SlgMapTemplte::kTiles};
    for (const auto& [key, flag] : from.block) {
      const SlgGrid tile = convertKeyToGrid(key);
      const int x = offset.x + tile.x;
      const int y = offset.y + tile.y;
      // Flags that are already there win, whether from buildings, areas or an earlier template.
      if (getFlag(x, y) == 0) setFlag(x, y, flag);
    }
    // Taken by copy, since the position is shifted for this cell and the same template may lie on
    // several.
    for (SlgMapElement element : from.element) {
      element.posX += static_cast<float>(offset.x * SlgMapGridLen);
      element.posY += static_cast<float>(offset.y * SlgMapGridLen);
      const int x = tileOfMapPos(element.posX);
      const int y = tileOfMapPos(element.posY);
      // Scenery outside the world is sorted out before standsFree, which may change the blocks. It
      // counts as dropped, like pieces that are unknown or touch a border.
      if (isSlgGrid(x, y) && standsFree(element.element_id, x, y)) {
        map_.element[convetGridToKey(x, y)].push_back(element);
      } else {
        ++map_.dropped;
      }
    }
  }

  /// Whether scenery keeps off the areas' borders. What doesn't frees the tiles that it was to cover.
  bool standsFree(int elementId, int x, int y) {
    const auto* kind = SlgMapElementConfig.find(elementId);
    if (!kind) return false;
    // Without a footprint the tile under the anchor decides alone.
    if (kind->block.empty()) return getFlag(x, y) != SLG_MAP_BLOCK_FLAG::splitBlock;
    std::vector<SlgGrid> footprint;
    for (const auto& [dx, dy] : kind->block) {
      footprint.push_back({x + static_cast<int>(dx), y + static_cast<int>(dy)});
    }
    const auto onBorder = [this](const SlgGrid& tile) {
      return getFlag(tile.x, tile.y) == SLG_MAP_BLOCK_FLAG::splitBlock;
    };
    if (std::none_of(footprint.begin(), footprint.end(), onBorder)) return true;
    // The piece is left out, so its tiles needn't stay blocked. Those on the border keep their
    // flag.
    for (const SlgGrid& tile : footprint) {
      if (!onBorder(tile)) map_.block.erase(convetGridToKey(tile.x, tile.y));
    }
    return false;
  }

  SlgBigMap map_;
};

}  // namespace

SlgBigMap composeSlgBigMap(const SlgMapTempltes& templates) { return Composer().compose(templates); }

std::string writeClientMap(const SlgBigMap& map) {
  std::string text = "local M = {}\nM.block = {}\nM.element = {}\nM.block = {\n";
  for (const auto& [key, flag] : map.block) text += fmt::format("    [{}] = {},\n", key, flag);
  text += "}\nM.element = {\n";
  for (const auto& [key, elements] : map.element) {
    text += fmt::format("    [{}] = {{\n", key);
    for (const SlgMapElement& element : elements) {
      // Doubled braces come out as single ones, and positions get two decimals: 12.5 becomes
      // 12.50.
      text += fmt::format("        {{element_id = {}, posX = {:.2f}, posY = {:.2f}}},\n", element.element_id,
                          element.posX, element.posY);
    }
    text += "    },\n";
  }
  return text + "}\nreturn M";
}

std::string writeServerMap(const SlgBigMap& map) {
  std::string text = "-module(data_world_map).\n\n-export([get/1, get_1/0]).\n\n";
  std::string blocked;
  for (const auto& [key, flag] : map.block) {
    text += fmt::format("get({})-> {};\n\n", key, flag);
    // The lookup has a clause for each flagged tile, while get_1 lists just those flagged as
    // block. The comma goes in front of all but the first, because an Erlang list can't end with
    // one: 5 and 9 give [5,9].
    if (flag != SLG_MAP_BLOCK_FLAG::block) continue;
    if (!blocked.empty()) blocked += ',';
    blocked += std::to_string(key);
  }
  // The clause for any other key must be last, as Erlang tries clauses in order.
  return text + "get(_)->\n\tundefined.\n\nget_1()->\n    [" + blocked + "].\n\n";
}

bool GenSlgBigMap(const std::string& clientPath, const std::string& serverPath) {
  const auto templates = engine::files().read(SlgMapTemplte::kFile);
  if (!templates) throw engine::Error(std::string("The world map has no templates: ") + SlgMapTemplte::kFile);
  const SlgBigMap map = composeSlgBigMap(readMapTempltes(*templates));
  engine::printRelease("World map: %d blocked tiles, %d pieces of scenery left out", map.block.size(),
                       map.dropped);
  const bool written = replaceMapFile(clientPath, writeClientMap(map));
  // The server's file is written after the client's has succeeded. An empty serverPath skips it
  // and still counts as success.
  return written && (serverPath.empty() || replaceMapFile(serverPath, writeServerMap(map)));
}
