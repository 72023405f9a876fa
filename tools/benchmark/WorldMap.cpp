/*
 * Takes the world map through what a player does with it: opening, zooming, dragging, resting and
 * closing, with marches on their way. Everything between opening and closing needs the map to be
 * open, and all of it moves the same engine through playFrame. The answer comes from the long
 * panning, which compares the memory before and after.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/TouchDispatcher.h"
#include "server/GameServer.h"
#include "server/Player.h"
#include "types/SlgType.h"
#include "ui/common/UIManager.h"
#include "ui/slg/SlgMapCom.h"

using engine::Value;

namespace {

constexpr double kMillisecond = 0.001;
constexpr engine::Vec2 kMiddle{320, 568};

void playUntil(bool (*isThere)()) {
  // At a sixtieth of a second each, 2000 frames are some 33 seconds of game time. Then it throws
  // rather than play on forever.
  constexpr int kPatience = 2000;
  for (int i = 0; !isThere(); ++i) {
    if (i == kPatience) throw engine::Error("the world map neither opens nor closes");
    playFrame();
  }
}

// Both conditions also want CCTranSceneView gone: while it is up, the map counts neither as open
// nor as closed.
bool isOpen() { return Game->slgMapCom->isInSlgMap() && !Game->uiManager->isOpen("CCTranSceneView"); }
bool isClosed() { return Game->uiManager->isOpen("HomeView") && !Game->uiManager->isOpen("CCTranSceneView"); }

/// Where an area's border runs through the middle of the world.
constexpr SlgGrid kFullest{200, 181};

void measureOpening() {
  Work work;
  Game->slgMapCom->openSlgMap(convetGridToKey(kFullest.x, kFullest.y));
  while (!isOpen()) work.add(playFrame());
  fmt::print("the world map: {:.0f} ms of work from the tap to the open clouds, {:.0f} ms in one frame\n",
             work.total / kMillisecond, work.longestFrame / kMillisecond);
}

/// Marches that cross the screen in all directions.
void sendMarches(const server::Player& player, double now) {
  constexpr int kMarches = 50;
  constexpr double kAnHour = 3600;
  Value::List lines;
  for (int i = 0; i < kMarches; ++i) {
    // Columns run from -5 to 4 and start on the other side of the middle, so that the lines cross.
    // March 0 goes from (205, 173) to (195, 176), march 49 from (196, 173) to (204, 185).
    const int across = i % 10 - 5;
    const int end = convetGridToKey(kFullest.x + across, kFullest.y + i / 5 - 5);
    const int start = convetGridToKey(kFullest.x - across, kFullest.y - 8);
    lines.push_back(Value::record({{"id", i + 1},
                                   {"start_pos", start * 10 + 1},
                                   {"end_pos", end * 10 + 1},
                                   {"start_time", now},
                                   {"end_time", now + kAnHour},
                                   {"line_type", i % 3},
                                   {"soldier_lv", 1},
                                   {"soldier_num", 1000}}));
  }
  player.push(31204, Value::record({{"line_info", lines}}));
  for (int i = 0; i < 10; ++i) playFrame();
}

/// As far as it goes, and back to where fingers leave it.
void zoomOut() {
  engine::touches().began(0, kMiddle - engine::Vec2{250, 0});
  engine::touches().began(1, kMiddle + engine::Vec2{250, 0});
  // Two fingers close in from 500 apart to 20, in 25 frames. The first move repeats where they
  // were put down, so nothing jumps.
  for (float way = 250; way > 0; way -= 10) {
    engine::touches().moved({{0, kMiddle - engine::Vec2{way, 0}}, {1, kMiddle + engine::Vec2{way, 0}}});
    playFrame();
  }
  for (const int finger : {0, 1}) engine::touches().ended(finger, kMiddle);
}

/// False when memory grows.
bool measureLongWay() {
  constexpr double kStep = 0.25;
  constexpr int kAnHour = static_cast<int>(3600 / kStep);
  engine::Vec2 finger = kMiddle;
  engine::touches().began(0, finger);
  // Round and round, so that it ends where it began.
  const auto wander = [&](int steps) {
    constexpr float kRadius = 3000;
    constexpr int kRound = 600;
    // The last step counts, too: 3600 and 14,400 steps are 6 and 24 whole rounds, so i % kRound
    // ends at 0 and the finger is back at kMiddle. Both readings of memory are thus taken with the
    // finger in the same place. Other lengths must stay multiples of kRound.
    for (int i = 0; i <= steps; ++i) {
      const float angle = static_cast<float>(i % kRound) / kRound * 6.2831853F;
      // The 1 taken from the cosine puts the start of the circle at kMiddle, where the finger went
      // down: the offset is (0, 0) at angle 0 and (0, -6000) half a round later.
      finger = kMiddle + engine::Vec2{std::sin(angle) * kRadius, (std::cos(angle) - 1) * kRadius};
      engine::touches().moved({{0, finger}});
      playFrame(kStep);
    }
  };
  wander(kAnHour / 4);  // what is kept once has come then
  const std::size_t before = allocatedBytes();
  wander(kAnHour);
  const std::size_t after = allocatedBytes();
  engine::touches().cancelled(0);
  // Sizes have no sign, so a plain difference would wrap to a huge number when memory has shrunk.
  // This way it gives 0.
  const std::size_t growth = after - std::min(after, before);
  fmt::print("the world map: {} bytes left behind by an hour of panning\n", growth);
  return growth <= kMostSwing;
}

}  // namespace

bool measureWorldMap(server::GameServer& server) {
  measureOpening();
  sendMarches(server.getPlayer("benchmark"), server.now());
  zoomOut();
  for (int i = 0; i < 60; ++i) playFrame();

  float step = 12;
  engine::Vec2 finger = kMiddle;
  engine::touches().began(0, finger);
  measureFrames("the world map, dragged", [&] {
    finger = finger + engine::Vec2{step, step / 2};
    // After 51 steps the finger is 612 to the right and turns. The next step brings it to 600,
    // which is within the limit again, so it doesn't turn twice.
    if (std::abs(finger.x - kMiddle.x) > 600) step = -step;
    engine::touches().moved({{0, finger}});
  });
  engine::touches().cancelled(0);
  measureFrames("the world map at rest");
  const bool isTidy = measureLongWay();
  Game->slgMapCom->closeSlgMap();
  playUntil(isClosed);
  return isTidy;
}
