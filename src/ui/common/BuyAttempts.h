#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "types/Triple.h"

/// Further attempts at something, which can be bought a few times a day.
struct AttemptOffer {
  // The VIP level's privilege that says how many a day.
  int privilege = 0;
  int id = 0;
  std::function<std::int64_t()> bought;  // today
  std::vector<Triple> prices;            // of the first, the second and each further one
  /// The question: so many are allowed, of which so many are left.
  engine::Handler<std::string(std::int64_t allowed, std::int64_t left, const Triple& price)> ask;
  engine::Callback buy;
};
/// Asks, and buys once the player has agreed and can pay. Where his VIP level allows no more it says so.
void offerAttempt(const AttemptOffer& offer);
