#pragma once

#include "config/VipConfigBase.h"

class VipConfigTable : public VipConfigBase {
 public:
  /// How much of a privilege {kind, id, count} a VIP level has.
  std::int64_t findPrvgeCount(Key vip, int kind, int id) const;
  /// All levels, ascending.
  const std::vector<Key>& getMinSortIds() const { return getIds(); }
};

extern VipConfigTable VipConfig;
