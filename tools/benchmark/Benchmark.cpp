// Prints what the engine and the client cost on this machine; the release build's figures count. It fails
// when screens or battles leave memory behind. With GALLIUM_NOOP=1 Mesa draws nothing, and our own cost
// stands alone; but then Mesa itself keeps memory.

#include "benchmark/Benchmark.h"

#include <cstdlib>
#include <filesystem>

#include "Client.h"
#include "Settings.h"
#include "benchmark/LocalServices.h"
#include "benchmark/Measure.h"
#include "data/ConfigCom.h"
#include "engine/Engine.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Files.h"
#include "engine/system/SdlScreen.h"

int main() {
  const double start = wallTime();
  const std::string data = "/tmp/qingya-benchmark/";
  std::filesystem::remove_all(data);
  engine::Platform platform =
      engine::makeDevicePlatform({.data = data, .sound = false}, std::make_unique<WorkClock>());
  platform.screen = std::make_unique<engine::SdlScreen>("benchmark", engine::Size{640, 1136}, false);
  const engine::Engine engine(std::move(platform));
  settings().load(engine::files().getFullPath("settings.json"));

  bool isTidy = false;
  {
    // The server is a program of its own elsewhere.
    const double before = wallTime();
    ConfigCom::InitAll();
    LocalServices services;
    const double ofServer = wallTime() - before;
    Client client;
    measureWayIn(client, start + ofServer);
    isTidy = measureScreens();
    isTidy = measureBattles() && isTidy;
    isTidy = measureWorldMap(services.game()) && isTidy;
    measureLists();
    measureCrowd();
  }
  measureMessages();
  measureDrawing();
  return isTidy ? EXIT_SUCCESS : EXIT_FAILURE;
}
