// Plays the first stages of the main dungeon as a new player would, on the local server and by its own clock,
// and prints how long each has held him up. Whoever changes stages, rewards or fights sees here what it does
// to players: StageWalk [STAGES [SEED]]

#include <fmt/format.h>

#include <algorithm>
#include <asio/io_context.hpp>
#include <cmath>
#include <cstdlib>

#include "config/DungeonConfig.h"
#include "config/TaskCoreConfig.h"
#include "data/ConfigCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Screen.h"
#include "server/GameServer.h"
#include "server/fight/Fight.h"
#include "types/AttrType.h"
#include "walk/Walker.h"

namespace {

constexpr double kMinute = 60;
constexpr double kHour = 60 * kMinute;
constexpr double kDay = 24 * kHour;

void pass(double seconds) {
  for (; seconds > 0; seconds -= kMinute) {
    dynamic_cast<engine::SteppedClock&>(engine::deviceClock()).advance(kMinute);
    engine::realTimeScheduler().startFrame();
    engine::realTimeScheduler().update(kMinute);
  }
}

/// How many fights of a hundred a lineup wins there.
int chanceOf(const server::Lineup& lineup, int stage) {
  const server::Lineup monsters = server::monstersOf(stage);
  int victories = 0;
  for (std::uint64_t seed = 0; seed < 100; ++seed) {
    if (server::fight(lineup, monsters, seed)["result"] == 1) ++victories;
  }
  return victories;
}

/// The walk from stage to stage, and what it has taken so far.
class StageWalk {
 public:
  explicit StageWalk(server::GameServer& server)
      : server_(server), walker_(server, "new walker"), start_(server.now()), won_(start_) {
    Walker idler(server, "new idler");
    idler.setLineup();
    newcomer_ = server::lineupOf(idler.player());
  }

  /// He comes to look every few hours, and goes on until he has lost too often.
  void walkTo(int last) {
    constexpr double kBetweenVisits = 3 * kHour;
    constexpr int kVisits = 5;  // a day
    fmt::print(
        "stage  name    day  hour  waited  fights    power  recommended         a newcomer wins  core "
        "task\n");
    for (int visit = 1; walker_.beaten() < last; ++visit) {
      fightOn(last);
      walker_.fightAside();
      pass(visit % kVisits == 0 ? kDay - (kVisits - 1) * kBetweenVisits : kBetweenVisits);
    }
    fmt::print("{} stages took more than a day\n", walls_);
  }

 private:
  void fightOn(int last) {
    constexpr int kPatience = 3;
    for (int losses = 0; losses < kPatience && walker_.beaten() < last;) {
      walker_.prepare();
      pass(kMinute);
      const Walker::Fight fight = walker_.fightNext();
      if (fight == Walker::Fight::refused) return;
      ++fights_;
      fight == Walker::Fight::won ? tell() : void(++losses);
    }
  }

  void tell() {
    const int stage = walker_.beaten();
    const double now = server_.now();
    const double played = now - start_;
    const std::int64_t power = walker_.player().has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
    // The first chapter doesn't tell players what they should have.
    const std::int64_t asked = std::max(DungeonConfig.commend_power(stage), DungeonConfig.power(stage));
    fmt::print("{:5}  {:6}  {:3}  {:4.1f}  {:5.1f}h  {:6}  {:7}  {:11}  ({:3}%)  {:14}%  {}\n", stage,
               DungeonConfig.name(stage), static_cast<int>(played / kDay) + 1,
               std::fmod(played, kDay) / kHour, (now - won_) / kHour, fights_, power, asked,
               power * 100 / asked, chanceOf(newcomer_, stage), TaskCoreConfig.name(walker_.coreTask()));
    if (now - won_ > kDay) ++walls_;
    won_ = now;
    fights_ = 0;
  }

  server::GameServer& server_;
  Walker walker_;
  server::Lineup newcomer_;  // of somebody who has done nothing yet
  const double start_;
  double won_;  // when he has won the last time
  int fights_ = 0;
  int walls_ = 0;
};

}  // namespace

int main(int argc, char** argv) {
  constexpr int kStages = 200;
  engine::Platform platform =
      engine::makeDevicePlatform({.data = engine::DeviceOptions::resourcesBesideProgram(), .sound = false},
                                 std::make_unique<engine::SteppedClock>());
  platform.screen = std::make_unique<engine::SilentScreen>();
  const engine::Engine engine(std::move(platform));
  engine::randomSource().seed(argc > 2 ? std::strtoull(argv[2], nullptr, 10) : 1);
  engine::setLogSink([](engine::LogChannel, const std::string&) {});  // refusals are a part of it
  ConfigCom::InitAll();
  asio::io_context context;
  server::GameServer server(context, engine::deviceClock(), engine::realTimeScheduler(), 0, "");
  StageWalk(server).walkTo(argc > 1 ? std::atoi(argv[1]) : kStages);
}
