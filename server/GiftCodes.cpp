/*
 * Looks the batch up in `GiftCodeConfig` and copies out its awards.
 */
#include "server/GiftCodes.h"

#include "config/GiftCodeConfig.h"

std::vector<Triple> server::giftsOf(std::int64_t batch) {
  const auto* row = GiftCodeConfig.find(batch);
  return row ? row->award : std::vector<Triple>();
}
