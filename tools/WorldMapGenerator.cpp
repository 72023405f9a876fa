// Makes the data of the world map from its tables and templates:
//
//     WorldMapGenerator RESOURCES CLIENT_FILE [SERVER_FILE]
//
// The build runs it; the developer console does the same inside the client.

#include <fmt/format.h>

#include "config/SlgFuncBuildingConfig.h"
#include "config/SlgMapConfig.h"
#include "config/SlgMapElementConfig.h"
#include "config/WorldAreaConfig.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/Screen.h"
#include "ui/slgMapEdite/GenSlgBigMap.h"

int main(int count, char** arguments) {
  if (count != 3 && count != 4) {
    fmt::print(stderr, "usage: WorldMapGenerator RESOURCES CLIENT_FILE [SERVER_FILE]\n");
    return 2;
  }
  try {
    engine::Platform platform;
    platform.clock = std::make_unique<engine::SystemClock>();
    platform.screen = std::make_unique<engine::SilentScreen>();
    platform.files = std::make_unique<engine::Files>(arguments[1], arguments[1]);
    const engine::Engine engine(std::move(platform));
    for (TableBase* table : std::initializer_list<TableBase*>{&SlgFuncBuildingConfig, &SlgMapConfig,
                                                              &SlgMapElementConfig, &WorldAreaConfig}) {
      table->load();
    }
    return GenSlgBigMap(arguments[2], count == 4 ? arguments[3] : "") ? 0 : 1;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
