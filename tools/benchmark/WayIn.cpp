/*
 * Times the way from the start of the program to the main scene: logo, tables, login screen, main
 * scene. Each stage goes on from where the one before has left the client, so their order is
 * fixed. Waits pass in long steps of game time, and only the real time that the frames take is
 * added up.
 */
#include <fmt/format.h>

#include <functional>

#include "Client.h"
#include "GameClass.h"
#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "data/ConfigCom.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "engine/core/Guard.h"
#include "ui/common/UIManager.h"

namespace {

constexpr double kMillisecond = 0.001;
constexpr double kMegabyte = 1 << 20;

void measureTables() {
  const std::size_t before = allocatedBytes();
  const double start = wallTime();
  ConfigCom::InitAll();
  fmt::print("tables: {:.0f} ms to load all, which hold {:.1f} MB\n", (wallTime() - start) / kMillisecond,
             static_cast<double>(allocatedBytes() - before) / kMegabyte);
}

/// Plays in long steps, so that the waits on the way cost next to nothing.
Work playUntil(const char* screen) {
  constexpr double kStep = 0.1;
  constexpr double kPatience = 60;
  Work work;
  // This counts game time: at 0.1 seconds a step, patience ends after some 600 frames, however
  // fast they are drawn.
  for (double time = 0; !Game->uiManager->isOpen(screen); time += kStep) {
    if (time > kPatience) throw engine::Error(std::string("the client doesn't get to ") + screen);
    work.add(playFrame(kStep));
  }
  return work;
}

}  // namespace

void measureWayIn(Client& client, double programStart) {
  client.start();
  playFrame();
  const double untilLogo = wallTime() - programStart;
  fmt::print("start: {:.0f} ms until the logo shows\n", untilLogo / kMillisecond);
  fmt::print("memory: {:.0f} MB resident with the logo\n", residentMegabytes());
  measureTables();

  // The tables were loaded after untilLogo was taken and before this begins, so their time isn't
  // in the sum below.
  const Work toLogin = playUntil("LoginFront");
  fmt::print("login screen: {:.0f} ms of work since the start, {:.0f} ms in one frame\n",
             (untilLogo + toLogin.total) / kMillisecond, toLogin.longestFrame / kMillisecond);

  Game->uiManager->closeView("InputView");
  Game->loginDB->setAccount("benchmark");
  Game->loginCom->loginToServer();
  const Work toMainScene = playUntil("HudView");
  fmt::print("main scene: {:.0f} ms of work since the login button, {:.0f} ms in one frame\n",
             toMainScene.total / kMillisecond, toMainScene.longestFrame / kMillisecond);
}
