#pragma once

#include <cstdint>
#include <map>

#include "server/States.h"

namespace server {

/// The reports of battles by their ids. They are many and never change, so whoever writes them shares them.
struct BattleBook {
  std::map<std::int64_t, States::Packed> recent;
  std::map<std::int64_t, States::Packed> named;  // by reports, so they last longer
  std::int64_t lastId = 0;

  bool operator==(const BattleBook&) const = default;
};
KEPT(BattleBook, recent, named, lastId)

}  // namespace server
