/*
 * Works out from the config tables how often a balloon can be blown and what it brings, without
 * keeping any state.
 */
#include "rules/Balloons.h"

#include <algorithm>

#include "config/BallonAwardConfig.h"
#include "config/BallonConfig.h"

namespace balloon {

Balloon begin(int kind) { return {.kind = kind, .times = timesOf(kind)}; }

int timesOf(int kind) { return kind == 0 ? 0 : static_cast<int>(BallonConfig.speed(kind).size()); }

std::size_t stepsOf(const Balloon& balloon) {
  const auto& steps = BallonAwardConfig.full(balloon.kind);
  // Counts the steps not above the fullness, which needs them in ascending order: with 10, 20, 30,
  // a fullness of 20 gives 2.
  return static_cast<std::size_t>(std::ranges::upper_bound(steps, balloon.fullness) - steps.begin());
}

std::vector<Triple> awardsOf(const Balloon& balloon) {
  const std::size_t reached = balloon.isBlast ? 0 : stepsOf(balloon);
  if (reached == 0) return BallonAwardConfig.base_award(balloon.kind);
  std::vector<Triple> awards = BallonAwardConfig.award(balloon.kind);
  // Without `min`, more steps than awards would pad the list with blank ones.
  awards.resize(std::min(reached, awards.size()));
  return awards;
}

std::int64_t scoreOf(const Balloon& balloon) {
  return balloon.isBlast ? BallonAwardConfig.score(balloon.kind) : balloon.fullness;
}

}  // namespace balloon
