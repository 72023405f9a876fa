#pragma once

#include <cstdint>
#include <string>

namespace engine {
class Node;
}
struct CaveConqueror;
struct ContestCave;

// What all screens of the contest say about a cave, by its number.

/// "3级，再占领2次升至4级"; `conquests` are all that there have been.
std::string describeCaveLevel(int cave, int level, std::int64_t conquests);
/// The same from the record that counts those of the present level.
std::string describeCaveLevel(const ContestCave& cave);
std::string describeCaveBonus(int cave, int level);
/// How long the fight still lasts, or when it begins, for the `state` of the cave's record.
std::string describeCaveTime(int cave, int state);
std::string describeLeague(std::int64_t league, const std::string& name);
/// What the player gets of it each time, in the places "panItem1" and so on.
void showCaveOutput(engine::Node& root, int cave, int level);

/// Whether it is the player's own league.
bool isOwnLeague(std::int64_t league);
/// Only leagues take part. Who is in none is led there.
bool checkInLeague();

/// The leaderboards of a cave. Those who defend it have one of their own.
enum class CaveBoard { Attackers = 1, Defenders = 2, Leagues = 3 };
int boardOf(int cave, CaveBoard kind);
int personalBoardOf(int cave, std::int64_t defendingLeague);
