#pragma once

#include <map>
#include <string>
#include <vector>

#include "ui/slgMapEdite/SlgMapTemplte.h"

/// The ground of the world map, put together from the templates and the tables.
struct SlgBigMap {
  std::map<int, int> block;                           // tile key and flag
  std::map<int, std::vector<SlgMapElement>> element;  // tile key and scenery, in map pixels
  int dropped = 0;  // pieces of scenery that touched an area's border, lay outside or are of no known kind
};

SlgBigMap composeSlgBigMap(const SlgMapTempltes& templates);
/// What the client loads as `SlgWorldMapConfig`.
std::string writeClientMap(const SlgBigMap& map);
/// The module that tells the game server which tiles are blocked.
std::string writeServerMap(const SlgBigMap& map);

/// Makes the world map's data anew from the loaded tables and the templates, and writes it: for the client
/// and, unless the path is empty, for the game server. False when a file couldn't be written; the old one
/// then stays.
bool GenSlgBigMap(const std::string& clientPath, const std::string& serverPath = {});
