#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "server/Boards.h"
#include "server/GameServer.h"
#include "server/Kept.h"
#include "server/RankPay.h"
#include "types/ThemeType.h"

namespace server {

/// What somebody has done at a themed game in a day.
struct Played {
  std::int64_t score = 0;
  int rounds = 0;
};
KEPT(Played, score, rounds)

/// A game that is open for some days, with a ranking of players and one of leagues for each of them.
struct ThemedGame {
  int activity;  // an `E_THEME_ACTIVITY`
  int ranking;   // an `E_THEME_RANKING::Kind`
  Played (*ownOf)(Player& player, std::int64_t day);
  /// Neighbours play while nobody looks.
  Played (*neighboursOf)(std::int64_t id, std::int64_t day);

  constexpr int boardOf(int tab) const { return E_THEME_RANKING::typeOf(ranking, tab); }
  bool isOpenAt(const GameServer& server, double time) const;
  std::vector<Standing> bestOf(GameServer& server, std::int64_t day) const;
  std::vector<Standing> bestLeaguesOf(GameServer& server, std::int64_t day) const;

  /// The awards of the day before. What a league's place is worth is shared by those who played.
  template <class Players, class Leagues>
  void payRanks(GameServer& server, const Players& players, const Leagues& leagues,
                const std::string& sender) const {
    const std::int64_t day = server.today() - 1;
    for (const Standing& standing : inOrder(bestLeaguesOf(server, day))) {
      payRank(server, leagues, standing.place, membersWhoPlayed(server, standing.league, day),
              letterOf(boardOf(E_THEME_RANKING::LEAGUE), sender));
    }
    for (const Standing& standing : inOrder(bestOf(server, day))) {
      payRank(server, players, standing.place, {standing.player},
              letterOf(boardOf(E_THEME_RANKING::PERSONAL), sender));
    }
  }

 private:
  static Letter letterOf(int board, const std::string& sender);
  Played playedOn(GameServer& server, Player& player, std::int64_t day) const;
  std::vector<Player*> membersWhoPlayed(GameServer& server, int league, std::int64_t day) const;
};

/// What players have done at the games of late, by their activities.
struct ThemedNews {
  std::map<int, std::deque<engine::Value>> lines;
};
KEPT(ThemedNews, lines)

/// Those of one game. Everybody hears of them at once.
class GameNews {
 public:
  GameNews(GameServer& server, const ThemedGame& game) : server_(server), activity_(game.activity) {}

  /// A sentence of `ActivityLogConfig`, which begins with the player's name.
  void write(int sentence, const Player& player, engine::Value::List params);
  engine::Value list() const { return engine::Value::List(lines().begin(), lines().end()); }
  bool isEmpty() const { return lines().empty(); }

 private:
  std::deque<engine::Value>& lines() const { return server_.of<ThemedNews>().lines[activity_]; }

  GameServer& server_;
  int activity_;
};

}  // namespace server
