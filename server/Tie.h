#pragma once

#include <cstdint>

#include "engine/core/Value.h"
#include "server/Daily.h"
#include "server/Kept.h"

namespace server {

/// What one player has to do with another, from his side.
struct Tie {
  bool isFriend = false;  // he has added the other one
  bool isBlocked = false;
  int intimacy = 0;
  Daily<bool> hasBlessed;
  Daily<bool> hasTakenBlessing;  // the other one's

  engine::Value::List messages;  // between the two, the oldest first
  std::int64_t read = 0;         // the id of the last one that he has seen
};
KEPT(Tie, isFriend, isBlocked, intimacy, hasBlessed, hasTakenBlessing, messages, read)

}  // namespace server
