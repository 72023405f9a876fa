#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

/// A balloon of bubble gum, while it is blown.
struct Balloon {
  int kind = 0;  // a key of `BallonConfig`; 0 for none
  std::int64_t fullness = 0;
  int times = 0;         // how often it can still be blown
  bool isBlast = false;  // it has burst

  bool isOver() const { return isBlast || times <= 0; }
};

namespace balloon {

Balloon begin(int kind);
/// How often a new one can be blown.
int timesOf(int kind);
/// How many steps of its awards it has reached.
std::size_t stepsOf(const Balloon& balloon);
/// Those of all steps together. Who bursts it, or stops before the first one, gets the least.
std::vector<Triple> awardsOf(const Balloon& balloon);
std::int64_t scoreOf(const Balloon& balloon);

}  // namespace balloon
