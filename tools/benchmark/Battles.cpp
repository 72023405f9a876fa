/*
 * Plays test fights from the query to the closing of the result and measures them. One fight is
 * played to its end to find its most costly second; then many are cut short to see what a fight
 * takes and whether memory grows. Both wait for screens by playing frames, since the game only
 * moves on through playFrame.
 */
#include <fmt/format.h>

#include <algorithm>
#include <deque>

#include "GameClass.h"
#include "benchmark/Benchmark.h"
#include "benchmark/Measure.h"
#include "engine/core/Guard.h"
#include "engine/scene/Director.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/CommType.h"
#include "ui/common/UIManager.h"

namespace {

constexpr double kMillisecond = 0.001;

/// Plays until a battle's screen is open.
void playUntil(const char* screen, double step = 0.1) {
  // At the usual step of 0.1 this is 1000 seconds of game time, after which it throws instead of
  // waiting forever.
  constexpr int kPatience = 10'000;
  for (int i = 0; !Game->uiManager->isOpen(screen); ++i) {
    if (i == kPatience) throw engine::Error(std::string("the battle doesn't get to ") + screen);
    playFrame(step);
  }
}

// Returns only when the battle scene is left, so that the next fight can begin.
void close() {
  Game->battleCom->exitBat();
  while (Game->getScenceIdx() == SCENCE_ID::BATTLE) playFrame();
}

/// The second that costs most, of a fight in which everything happens.
void measureFullestMoment() {
  constexpr std::size_t kSecond = 60;
  Game->battleCom->queryTestBattle();
  playUntil("BattleView");
  std::deque<double> second;
  double sum = 0;
  double most = 0;
  while (!Game->battleCom->getIsGameFinish()) {
    const double start = processorTime();
    playFrame();
    second.push_back(processorTime() - start);
    sum += second.back();
    // A sliding window: with the 61st frame the first one leaves the sum, so each frame costs one
    // addition and one subtraction. Until then the sum covers less than a full window.
    if (second.size() > kSecond) {
      sum -= second.front();
      second.pop_front();
    }
    most = std::max(most, sum);
  }
  // From a sum in seconds to milliseconds a frame: 0.3 over 60 frames is 5 ms.
  fmt::print("a battle: {:.3f} ms of processor time a frame in its fullest second\n",
             most / kSecond / kMillisecond);
  playUntil("BattleResultUI");
  close();
}

/// False when memory grows. Each fight is skipped at another moment.
bool measureManyFights() {
  constexpr int kFights = 100;
  constexpr int kMoments = 10;
  const auto fight = [](int times) {
    for (int i = 0; i < times; ++i) {
      Game->battleCom->queryTestBattle();
      playUntil("BattleView");
      // Skips after 0, 8, 16 and so on up to 72 frames, thus up to 7.2 seconds into the fight, or
      // earlier if it ends by itself.
      for (int frame = 0; frame < 8 * (i % kMoments) && !Game->battleCom->getIsGameFinish(); ++frame)
        playFrame(0.1);
      Game->battleCom->onGameFinish(0);
      playUntil("BattleResultUI");
      close();
    }
    // Gives what is released late some frames to go before memory is read.
    for (int frame = 0; frame < 100; ++frame) playFrame();
  };
  fight(2 * kMoments);  // what is kept once has come then
  const std::size_t before = allocatedBytes();
  const double start = wallTime();
  fight(kFights);
  const double time = (wallTime() - start) / kFights;
  const std::size_t after = allocatedBytes();
  // The sizes are unsigned: if memory shrank from 100 to 90, this gives 90 - 90 = 0 and not a huge
  // number.
  const std::size_t growth = after - std::min(after, before);
  fmt::print("battles: {:.0f} ms for one, {} bytes left behind by {}\n", time / kMillisecond, growth,
             kFights);
  return growth <= kMostSwing;
}

}  // namespace

bool measureBattles() {
  measureFullestMoment();
  return measureManyFights();
}
