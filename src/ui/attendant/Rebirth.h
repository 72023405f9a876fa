#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Handler.h"
#include "types/AttendantData.h"

/// What a companion that begins anew gives back of its breakthroughs, besides all of its experience.
struct RebirthGains {
  std::int64_t silver = 0;
  std::int64_t souls = 0;  // of the cards of companions
};
RebirthGains getRebirthGains(const AttendantData& companion);
/// In gold.
std::int64_t getRebirthPrice(int level);

/// Lets a companion begin anew once the player has agreed, or says why it can't.
void askForRebirth(const AttendantData& companion, const engine::Callback& onReborn);
