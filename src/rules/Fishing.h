#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

/// One bait's worth of fishing, from the cast to the award.
struct FishingRound {
  int bait = 0;            // a key of `FishBaitConfig`; 0 for none
  int fish = 0;            // what has bitten, a key of `FishingAwardConfig`; 0 for nothing
  int times = 0;           // how often it still has to be pulled
  std::int64_t score = 0;  // of the cast and all pulls
  bool isBroken = false;   // the line

  /// Who leaves before the last pull loses the fish, too.
  bool isLost() const { return fish != 0 && (isBroken || times > 0); }
};

namespace fishing {

/// How well a cast or a pull can be done. A pull beyond it breaks the line.
constexpr int kBest = 100;
/// How badly a cast.
constexpr int kWorst = 40;
/// The dial of a cast, in units; its mark keeps clear of both ends.
constexpr int kDial = 30;

/// What a cast is worth, by where on the dial the pointer has stopped.
int castScore(double pointer, int mark);

/// Something has bitten.
void hook(FishingRound& round, int fish);
void pull(FishingRound& round, int strength);

// --- what the round brings ---
std::int64_t scoreOf(const FishingRound& round);
/// In jin; only fish have a weight.
std::int64_t weightOf(const FishingRound& round);
/// Those of all weights up to its own. What is lost brings the least, and so does what isn't a fish.
std::vector<Triple> awardsOf(const FishingRound& round);

}  // namespace fishing
