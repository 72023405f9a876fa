/*
 * Follows a round from cast to award: hook sets the fish and its pulls, pull adds to the score or
 * breaks the line, and the last functions read the outcome. They share the rule that a lost fish
 * falls back to the base values.
 */
#include "rules/Fishing.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "config/FishingAwardConfig.h"

namespace fishing {
namespace {

/// How many steps of the fish's weights the score has reached.
std::size_t stepsOf(const FishingRound& round) {
  const auto& steps = FishingAwardConfig.weight(round.fish);
  // A score equal to a step has reached it: of 100, 200 and 300, a score of 200 reaches two.
  return static_cast<std::size_t>(std::ranges::upper_bound(steps, round.score, {}, &Pair::first) -
                                  steps.begin());
}

}  // namespace

int castScore(double pointer, int mark) {
  const auto at = static_cast<int>(std::floor(std::clamp(pointer, 0.0, double(kDial)) + 0.5));
  // One unit beside the mark is still as good as a hit.
  const int missed = std::abs(at - mark) - 1;
  if (missed <= 0) return kBest;
  const int farthest = std::max(mark, kDial - mark) - 1;
  // For a mark at 10 the farthest is 19: a pointer at 30 gets 40, one at 0 misses by 9 and gets
  // 72.
  return static_cast<int>(std::floor(kBest - double(missed) / farthest * (kBest - kWorst) + 0.5));
}

void hook(FishingRound& round, int fish) {
  round.fish = fish;
  round.times = static_cast<int>(FishingAwardConfig.times(fish));
}

void pull(FishingRound& round, int strength) {
  round.isBroken = strength > kBest;
  // A broken line leaves the pulls and the score as they were.
  if (round.isBroken) return;
  --round.times;
  round.score += strength;
}

std::int64_t scoreOf(const FishingRound& round) {
  return round.isLost() ? FishingAwardConfig.base_score(round.fish) : round.score;
}

std::int64_t weightOf(const FishingRound& round) {
  const std::size_t reached = round.fish == 0 || round.isLost() ? 0 : stepsOf(round);
  return reached == 0 ? 0 : FishingAwardConfig.weight(round.fish)[reached - 1].second;
}

std::vector<Triple> awardsOf(const FishingRound& round) {
  if (round.fish == 0) return {};
  std::vector<Triple> awards = FishingAwardConfig.award(round.fish);
  if (round.isLost() || awards.empty()) return FishingAwardConfig.base_award(round.fish);
  // The smaller of both, as resize would otherwise fill up with empty awards.
  awards.resize(std::min(stepsOf(round), awards.size()));
  return awards;
}

}  // namespace fishing
