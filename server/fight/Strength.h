#pragma once

#include <cstdint>

struct AttendantData;
struct LineupPower;

namespace server {

class Player;
struct StoredLineup;

/// How strong a lineup is, with somebody whom another player lends.
LineupPower strengthOf(Player& player, const StoredLineup& lineup, const AttendantData* lent = nullptr);

/// What players have besides their lineups: those who have come here strong, and who were given some in a
/// test.
std::int64_t extraPowerOf(Player& player);

/// The player's power follows that of his main lineup.
void updatePower(Player& player);

}  // namespace server
