// Lets new players live their first weeks on the local server, by its own clock: one who pays nothing, one
// who buys the month card and a few gifts, and one who buys whatever there is. Prints what each day has
// brought them. Whoever changes stages, rewards, prices or fights sees here what it does to players:
//     TwoWeeks [DAYS [SEED [0, 1 or 2 for only one of them]]]

#include <fmt/format.h>

#include <algorithm>
#include <asio/io_context.hpp>
#include <cmath>
#include <cstdlib>
#include <map>

#include "config/AttrTransConfig.h"
#include "config/DungeonConfig.h"
#include "config/GameSystemConfig.h"
#include "data/ConfigCom.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/DevicePlatform.h"
#include "engine/system/Screen.h"
#include "server/GameServer.h"
#include "walk/Life.h"

namespace {

constexpr double kHour = 3600;

/// As tables of numbers are easiest to read.
std::string brief(std::int64_t number) {
  if (std::abs(number) >= 100'000'000) return fmt::format("{:.1f}亿", static_cast<double>(number) / 1e8);
  if (std::abs(number) >= 100'000)
    return fmt::format("{}万", std::llround(static_cast<double>(number) / 1e4));
  return fmt::format("{}", number);
}

void printDay(int number, const Day& day, int before) {
  fmt::print("{:3}  {:5} {:>6} {:+4}  {:>8} {:4}%  {:3}  {:3}  {:5}%  {:>3}:{:<3} {:5.1f}h ({})  {}\n",
             number, day.stage, DungeonConfig.name(day.stage), day.stage - before, brief(day.power),
             day.askedPower == 0 ? 0 : day.power * 100 / day.askedPower, day.level, day.castle, day.chance,
             day.victories, day.defeats, day.longestWait / kHour, DungeonConfig.name(day.hardest), day.rank);
  fmt::print("       new:  ");
  for (const int system : day.news) fmt::print(" {}", GameSystemConfig.name(system));
  fmt::print("；{}\n", fmt::join(day.events, " "));
  if (!day.obstacles.empty()) fmt::print("       lacks:");
  for (const auto& [thing, amount] : day.obstacles) fmt::print(" {} {}", thing, brief(amount));
  if (!day.obstacles.empty()) fmt::print("\n");
  fmt::print("       next:  {}；{}\n", day.asked, fmt::join(day.left, "，"));
}

/// What he has earned and spent of each currency, day by day.
void printMoney(const std::vector<Day>& days, const Ledger& ledger) {
  for (const auto& [currency, sums] : ledger.total()) {
    fmt::print("{}\n", AttrTransConfig.name(currency));
    for (const auto part : {&Ledger::Sum::earned, &Ledger::Sum::spent}) {
      fmt::print("    {}", part == &Ledger::Sum::earned ? "+" : "-");
      for (const Day& day : days) {
        const auto found = day.money.find(currency);
        fmt::print(" {:>7}", found == day.money.end() ? "" : brief(std::abs(found->second.*part)));
      }
      std::vector<std::pair<std::int64_t, int>> shares;
      for (const auto& [pastime, sum] : sums) shares.emplace_back(std::abs(sum.*part), pastime);
      std::ranges::sort(shares, std::greater());
      fmt::print("  ");
      for (const auto& [amount, pastime] : shares) {
        if (amount != 0)
          fmt::print(" {} {}", pastime == 0 ? "其他" : GameSystemConfig.name(pastime), brief(amount));
      }
      fmt::print("\n");
    }
  }
}

const char* nameOf(Purse purse) {
  switch (purse) {
    case Purse::empty:
      return "WITHOUT PAYING";
    case Purse::light:
      return "WITH A MONTH CARD AND A FEW GIFTS";
    default:
      return "WITH ALL THAT CAN BE BOUGHT";
  }
}

std::vector<Day> live(int days, std::uint64_t seed, Purse purse) {
  constexpr double kMorning = 1'700'006'400;  // eight o'clock
  engine::Platform platform =
      engine::makeDevicePlatform({.data = engine::DeviceOptions::resourcesBesideProgram(), .sound = false},
                                 std::make_unique<engine::SteppedClock>(kMorning));
  platform.screen = std::make_unique<engine::SilentScreen>();
  const engine::Engine engine(std::move(platform));
  engine::randomSource().seed(seed);
  engine::setLogSink([](engine::LogChannel, const std::string&) {});  // refusals are a part of it
  ConfigCom::InitAll();
  asio::io_context context;
  server::GameServer server(context, engine::deviceClock(), engine::realTimeScheduler(), 0, "");
  Life life(server, "new player", purse);
  fmt::print(
      "\n{}\nday  stage               power  asked  companions  castle  chance  won:lost  longest wait  "
      "rank\n",
      nameOf(purse));
  std::vector<Day> lived;
  for (int day = 1; day <= days; ++day) {
    const int before = lived.empty() ? 0 : lived.back().stage;
    lived.push_back(life.liveADay());
    printDay(day, lived.back(), before);
  }
  printMoney(lived, life.ledger());
  return lived;
}

/// How far ahead who pays is, and for how much.
void compare(const std::map<Purse, std::vector<Day>>& lives) {
  if (!lives.contains(Purse::empty)) return;
  const std::vector<Day>& free = lives.at(Purse::empty);
  for (const auto& [purse, days] : lives) {
    if (purse == Purse::empty) continue;
    fmt::print("\n{}\nday  stages  power  yuan\n", nameOf(purse));
    for (std::size_t i = 0; i < free.size(); ++i) {
      fmt::print("{:3}  {:+6}  {:4}%  {:4}\n", i + 1, days[i].stage - free[i].stage,
                 days[i].power * 100 / std::max<std::int64_t>(free[i].power, 1), days[i].yuan);
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  const int days = argc > 1 ? std::atoi(argv[1]) : 14;
  const std::uint64_t seed = argc > 2 ? std::strtoull(argv[2], nullptr, 10) : 1;
  std::map<Purse, std::vector<Day>> lives;
  for (const Purse purse : {Purse::empty, Purse::light, Purse::heavy}) {
    if (argc <= 3 || std::atoi(argv[3]) == static_cast<int>(purse)) lives[purse] = live(days, seed, purse);
  }
  compare(lives);
}
