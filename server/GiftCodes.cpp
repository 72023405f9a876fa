#include "server/GiftCodes.h"

#include "config/GiftCodeConfig.h"

std::vector<Triple> server::giftsOf(std::int64_t batch) {
  if (!GiftCodeConfig.isLoaded()) GiftCodeConfig.load();  // clients do without this table
  const auto* row = GiftCodeConfig.find(batch);
  return row ? row->award : std::vector<Triple>();
}
