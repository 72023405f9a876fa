#pragma once

#include "server/Kept.h"

namespace server {

/// A player's wish for shards of a companion.
struct Wish {
  int shard = 0;   // an item, 0 for no wish
  int given = 0;   // by others, and not collected yet
  int needed = 0;  // falls as he collects them
};
KEPT(Wish, shard, given, needed)

}  // namespace server
