/*
 * Answers questions about VIP levels, where a row's exp is the total experience at which its level
 * is left for the next.
 */
#include "config/VipConfig.h"

#include <algorithm>

std::int64_t VipConfigTable::findPrvgeCount(Key vip, int kind, int id) const {
  const Row* row = find(vip);
  if (!row) return 0;
  for (const Triple& privilege : row->prvge) {
    if (privilege.type == kind && privilege.id == id) return static_cast<std::int64_t>(privilege.amount);
  }
  return 0;
}

std::int64_t VipConfigTable::levelOf(std::int64_t experience) const {
  // Counts the thresholds reached: with 100, 300 and 900 from level 0 on, 350 gives level 2.
  const std::int64_t risen = std::ranges::count_if(
      getRows(), [experience](const Row& row) { return row.exp > 0 && row.exp <= experience; });
  // The cap matters when the last level has a threshold too.
  return getIds().empty() ? 0 : std::min(risen, getIds().back());
}

std::optional<std::int64_t> VipConfigTable::findMissing(Key vip, std::int64_t experience) const {
  if (!find(vip + 1)) return {};
  return std::max<std::int64_t>(exp(vip) - experience, 0);
}
