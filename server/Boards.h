#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Value.h"

namespace server {

class GameServer;
class Player;

/// A line of a leaderboard: a player, or a league.
struct Standing {
  Player* player = nullptr;  // of a league its leader
  int league = 0;
  std::string name = {};  // in place of the player's
  double score = 0;       // who has more stands higher; with 0 he isn't on the board
  int place = 0;          // from 1 on; given only where computers hold others
  engine::Value value = {};
  engine::Value second = {};
  engine::Value::List param = {};
  std::int64_t power = 0;  // of the player: among equals the stronger one stands higher

  /// Members share the place of their league.
  bool isOf(const Player& who) const;
};

/// Adds a leaderboard beside the feature that it is about, by its key in `RankConfig`:
///
///     const BoardEntry board(20, [](Player& player) { return Standing{.score = ..., .second = ...}; });
class BoardEntry {
 public:
  using Measure = std::function<Standing(Player& player)>;
  using List = std::function<std::vector<Standing>(GameServer& server)>;
  BoardEntry(int board, const Measure& measure);
  BoardEntry(int board, List list);
};

/// The first one first, with their places.
std::vector<Standing> inOrder(std::vector<Standing> standings);
/// All who stand on a board, in order. Some boards change only with the day.
std::vector<Standing> standingsOf(GameServer& server, int board);
/// The leagues by what their members have together, with how many of them have a share in it.
std::vector<Standing> standingsOfLeagues(GameServer& server,
                                         const std::function<std::int64_t(Player&)>& shareOf);
/// His own place, or that of his league; 0 for none.
int rankOf(GameServer& server, int board, const Player& player);

}  // namespace server
