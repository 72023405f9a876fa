#pragma once

#include <cstdint>

struct AttendantData;
struct LineupParts;
struct LineupPower;

namespace server {

class Player;
struct StoredLineup;

/// What counts in every lineup of the player, whoever stands there.
LineupParts basicsOf(Player& player);
/// What is added to the keys of `BattleRestrainConfig` where a lineup fights: in the ancient tower, races who
/// stand together are twice as strong.
int resonancesFor(const StoredLineup& lineup);
/// How strong a lineup is, with somebody whom another player lends.
LineupPower strengthOf(Player& player, const StoredLineup& lineup, const AttendantData* lent = nullptr);

/// What players have besides their lineups: those who have come here strong, and who were given some in a
/// test.
std::int64_t extraPowerOf(Player& player);

/// The player's power follows that of his main lineup, and his client tells him.
void updatePower(Player& player);

}  // namespace server
