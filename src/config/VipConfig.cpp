#include "config/VipConfig.h"

std::int64_t VipConfigTable::findPrvgeCount(Key vip, int kind, int id) const {
  const Row* row = find(vip);
  if (!row) return 0;
  for (const Triple& privilege : row->prvge) {
    if (privilege.type == kind && privilege.id == id) return static_cast<std::int64_t>(privilege.amount);
  }
  return 0;
}
