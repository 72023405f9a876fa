/*
 * Ranks players and leagues by what they scored at a themed game on one day, and keeps its latest
 * news. The rankings and the choice of members to be paid all take their scores from playedOn, so
 * they agree on who played. It reads real players' own records and works out those of neighbours
 * from their id and the day.
 */
#include "server/ThemedGame.h"

#include "config/RankConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/ThemeTimes.h"
#include "server/Player.h"
#include "server/Records.h"

using engine::Value;

namespace server {

bool ThemedGame::isOpenAt(const GameServer& server, double time) const {
  const auto period = themePeriodOf(activity, server.openTime());
  // A game without a period is open at any time.
  return !period || period->contains(time);
}

Played ThemedGame::playedOn(GameServer& server, Player& player, std::int64_t day) const {
  if (!server.isNeighbour(player)) return ownOf(player, day);
  // Neighbours are asked only for days at whose start the game was open; otherwise they have a
  // score of 0.
  return isOpenAt(server, startOf(day)) ? neighboursOf(player.id, day) : Played();
}

std::vector<Standing> ThemedGame::bestOf(GameServer& server, std::int64_t day) const {
  std::vector<Standing> standings;
  for (const auto& [account, player] : server.players()) {
    const Played played = playedOn(server, *player, day);
    // Those below the board's least score are left out. The rest stay in the order of the players;
    // payRanks sorts them through inOrder.
    if (played.score < RankConfig.condition(boardOf(E_THEME_RANKING::PERSONAL))) continue;
    standings.push_back({.player = player.get(),
                         .score = static_cast<double>(played.score),
                         .value = played.rounds,
                         .second = played.score});
  }
  return standings;
}

std::vector<Standing> ThemedGame::bestLeaguesOf(GameServer& server, std::int64_t day) const {
  auto standings =
      standingsOfLeagues(server, [&](Player& member) { return playedOn(server, member, day).score; });
  const auto least = static_cast<double>(RankConfig.condition(boardOf(E_THEME_RANKING::LEAGUE)));
  // The least score applies to the league as a whole. Members below the personal limit still
  // contribute to it.
  std::erase_if(standings, [least](const Standing& standing) { return standing.score < least; });
  return standings;
}

Letter ThemedGame::letterOf(int board, const std::string& sender) {
  const std::string& name = RankConfig.name(board);
  return {.title = name, .sender = sender, .content = "昨日" + name + "已定，这份奖励是你的，请查收！"};
}

std::vector<Player*> ThemedGame::membersWhoPlayed(GameServer& server, int league, std::int64_t day) const {
  std::vector<Player*> members;
  for (const auto& [account, player] : server.players()) {
    if (player->league == league && playedOn(server, *player, day).score > 0) members.push_back(player.get());
  }
  return members;
}

void GameNews::write(int sentence, const Player& player, Value::List params) {
  constexpr std::size_t kMost = 20;
  params.insert(params.begin(), nameOf(player));
  const Value line = Value::record({{"id", sentence}, {"time", server_.now()}, {"param", std::move(params)}});
  lines().push_front(line);
  // The newest line is in front, so a 21st pushes out the oldest at the back.
  if (lines().size() > kMost) lines().pop_back();
  server_.tellAll(Cmd::activity_news, Value::record({{"log", Value::list({line})}}));
}

}  // namespace server
