#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <utility>

#include "GameClass.h"
#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "config/BaseAttendantConfig.h"
#include "engine/Engine.h"
#include "engine/anim/Skeleton.h"
#include "engine/scene/Director.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

constexpr double kMillisecond = 0.001;

/// Where nothing moves, nothing would be drawn.
void redraw() { engine::director().redraw(); }

/// Opens a screen as a player does, and closes it again. Answers what it takes until it shows.
Work visit(const ScreenEntry::Screen& screen) {
  Work work;
  const double start = wallTime();
  screen.open();
  work.add(wallTime() - start + playFrame());
  for (int frame = 1; frame < 60 && !Game->uiManager->isOpen(screen.className); ++frame) {
    work.add(playFrame());
  }
  Game->uiManager->closeView(screen.className);
  Game->uiManager->closeAllView();
  playFrame();
  return work;
}

/// The slowest to open is the one that players notice, and the one that holds a frame up longest.
void measureOpening() {
  std::pair<double, std::string> slowest;
  std::pair<double, std::string> roughest;
  for (const auto& [path, screen] : ScreenEntry::all()) {
    const Work work = visit(screen);
    slowest = std::max(slowest, {work.total, path});
    roughest = std::max(roughest, {work.longestFrame, path});
  }
  fmt::print("screens: {:.1f} ms to open the slowest, {}, and {:.1f} ms in one frame of {}\n",
             slowest.first / kMillisecond, slowest.second, roughest.first / kMillisecond, roughest.second);
}

/// False when memory grows.
bool measureReopening() {
  constexpr int kTimes = 1000;
  constexpr int kToArrive = 100;  // frames until the last answers have come
  const auto& screens = ScreenEntry::all();
  const auto visitAll = [&](int times) {
    auto next = screens.begin();
    for (int i = 0; i < times; ++i) {
      visit(next->second);
      if (++next == screens.end()) next = screens.begin();
    }
    for (int i = 0; i < kToArrive; ++i) playFrame();
  };
  visitAll(kTimes);  // what is kept once has come then
  const std::size_t before = allocatedBytes();
  const double start = wallTime();
  visitAll(kTimes);
  const double time = (wallTime() - start) / kTimes;
  const std::size_t after = allocatedBytes();
  const std::size_t growth = after - std::min(after, before);
  fmt::print("screens: {:.2f} ms to open and close one, {} bytes left behind by {}\n", time / kMillisecond,
             growth, kTimes);
  return growth <= kMostSwing;
}

void measureManyOpen() {
  constexpr int kMany = 10;
  int open = 0;
  for (const auto& [path, screen] : ScreenEntry::all()) {
    screen.open();
    open += Game->uiManager->isOpen(screen.className) ? 1 : 0;
    if (open == kMany) break;
  }
  measureFrames(fmt::format("{} screens open", open), redraw);
  Game->uiManager->closeAllView();
}

/// With the HUD above it: as it lives by itself, and below a finger that drags it from side to side.
void measureHome() {
  measureFrames("the home view", redraw);
  constexpr float kStep = 8;
  constexpr float kLeft = 120;
  constexpr float kRight = 520;
  engine::Vec2 finger{kLeft, 560};
  float step = kStep;
  engine::touches().began(0, finger);
  measureFrames("the home view, dragged", [&] {
    finger.x += step;
    if (finger.x < kLeft || finger.x > kRight) step = -step;
    engine::touches().moved({{0, finger}});
  });
  engine::touches().cancelled(0);
}

/// With every companion that there is.
void measureRoster() {
  engine::Value::List companions;
  for (const std::int64_t id : BaseAttendantConfig.getIds())
    companions.push_back(engine::Value::record({{"id", id}}));
  Game->attendantDB->onProtocol(18000, engine::Value::record({{"id", 0}, {"atts", companions}}));
  const double start = wallTime();
  Game->attendantCom->openAttendantUI();
  playFrame();
  const double untilOpen = wallTime();
  checkRedNotify();
  fmt::print("roster: {:.1f} ms to open with {} companions, {:.2f} ms to look what waits there\n",
             (untilOpen - start) / kMillisecond, companions.size(), (wallTime() - untilOpen) / kMillisecond);

  auto& view =
      engine::get<engine::ScrollView>(Game->uiManager->getLayer("RosterPage")->getRoot(), "scvCompanions");
  measureFrames("scrolling the roster", [&view] { view.jumpTo(view.getOffset() + engine::Vec2{0, 20}); });
  Game->uiManager->closeAllView();
}

/// Without the home view below. Its effects call the player; at rest there are none.
void measureHud() {
  UIer* const home = Game->uiManager->getLayer("HomeView");
  const auto showEffects = [](bool shown) {
    Game->uiManager->getLayer("HudView")->getRoot().traverseChildren([shown](engine::Node& node) {
      if (dynamic_cast<const engine::Skeleton*>(&node)) node.setVisible(shown);
      return true;
    });
  };
  home->setVisible(false);
  measureFrames("the HUD in motion", redraw);
  showEffects(false);
  measureFrames("the HUD at rest");
  showEffects(true);
  home->setVisible(true);
}

}  // namespace

bool measureScreens() {
  measureHome();
  measureHud();
  measureRoster();
  measureOpening();
  measureManyOpen();
  return measureReopening();
}
