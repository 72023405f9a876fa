#pragma once

#include <optional>

#include "config/VipConfigBase.h"

class VipConfigTable : public VipConfigBase {
 public:
  /// How much of a privilege {kind, id, count} a VIP level has.
  std::int64_t findPrvgeCount(Key vip, int kind, int id) const;
  /// The level that somebody has with so much experience.
  std::int64_t levelOf(std::int64_t experience) const;
  /// How much more the next level takes; nothing at the highest.
  std::optional<std::int64_t> findMissing(Key vip, std::int64_t experience) const;
  /// All levels, ascending.
  const std::vector<Key>& getMinSortIds() const { return getIds(); }
};

extern VipConfigTable VipConfig;
