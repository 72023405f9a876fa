#pragma once

#include <cstdint>
#include <optional>

namespace server {

class Player;

/// How far a player is with a task of a `TaskType`, up to its target. Daily tasks count what he has done on
/// the day. Nothing for what no feature counts yet, and for what he can't begin with.
std::optional<std::int64_t> progressOf(Player& player, int type, int task, std::int64_t today);

}  // namespace server
