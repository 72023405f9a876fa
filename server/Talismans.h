#pragma once

#include <cstdint>
#include <map>
#include <set>

#include "server/Kept.h"

namespace server {

struct Talisman {
  int tid = 0;  // a key of `BaseTalismanConfig`
  int star = 1;
  int level = 0;
  std::int64_t exp = 0;  // of strengthening, in all
  bool isLocked = false;
};
KEPT(Talisman, tid, star, level, exp, isLocked)

/// Those of a player.
struct Talismans {
  std::map<std::int64_t, Talisman> owned;  // by their ids
  std::set<int> known;                     // the tids that he has ever had
  std::int64_t lastId = 0;
};
KEPT(Talismans, owned, known, lastId)

}  // namespace server
