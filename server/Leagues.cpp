/*
 * Founds leagues, moves players in and out of them, and keeps their records. A league holds no
 * list of its members: membership follows from each player's `league` number, so membersOf goes
 * through all players, and capacity, leader, broadcasts and the end of an empty league rest on
 * that. The number therefore changes before the messages that depend on it are sent. Clients
 * mostly get just the kinds of things that have changed, while a new line of the record is sent
 * whole.
 */
#include "server/Leagues.h"

#include <algorithm>

#include "config/LeagueLogConfig.h"
#include "config/LeagueNoticeConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/Leagues.h"
#include "server/GameServer.h"
#include "server/Hall.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/World.h"
#include "types/ContentType.h"

using engine::Value;

namespace server {
namespace {

// Lines of the record, rows of `LeagueLogConfig`.
constexpr int kFounded = 1;
constexpr int kJoined = 2;
constexpr int kLevelUp = 5;

/// What stands there until somebody writes better.
std::string firstNotice(int league) {
  const auto& rows = LeagueNoticeConfig.getRows();
  // The number picks the row by remainder: with 4 rows, league 6 gets row 2. The check for an
  // empty table also prevents a division by zero.
  return rows.empty() ? "" : rows[static_cast<std::size_t>(league) % rows.size()].content;
}

/// The page on which the client shows the line of an entry.
std::int64_t pageOf(const Value& entry) {
  const auto* line = LeagueLogConfig.find(entry["id"].toInt());
  // A line that the config doesn't know counts as ACTIVE, so it still falls under a page's limit.
  return line ? line->type : +E_RECORD_TYPE::ACTIVE;
}

Value listOf(const Leagues::Items& items) {
  return Value::record({{"id", Value::List(items.begin(), items.end())}});
}

}  // namespace

LeagueBook& Leagues::book() const { return server_.of<LeagueBook>(); }

League* Leagues::find(std::int64_t id) {
  const auto found = book().all.find(static_cast<int>(id));
  return found == book().all.end() ? nullptr : &found->second;
}

League* Leagues::leagueOf(const Player& player) { return find(player.league); }

std::string Leagues::nameOf(int league) {
  const League* found = find(league);
  return found ? found->name : "";
}

std::vector<Player*> Leagues::membersOf(const League& league) const {
  std::vector<Player*> members;
  for (const auto& [account, player] : server_.players()) {
    if (player->league == league.id) members.push_back(player.get());
  }
  return members;
}

Player* Leagues::leaderOf(const League& league) const {
  const std::vector<Player*> members = membersOf(league);
  const auto leader = std::ranges::find_if(
      members, [](Player* member) { return member->of<Membership>().job == E_LEAGUE_JOB::LEADER; });
  return leader == members.end() ? nullptr : *leader;
}

bool Leagues::hasRoom(const League& league) const {
  return std::ssize(membersOf(league)) < leagueMemberLimit(leagueLevelOf(league.exp));
}

League& Leagues::found(Player& leader, const std::string& name) {
  int& id = book().lastLeague;
  // Takes the larger of the stored number and the highest living league: stored 0 with leagues up
  // to 7 gives 8, stored 9 gives 10. As `id` is a reference, the book remembers the result at
  // once.
  id = std::max(id, all().empty() ? 0 : all().rbegin()->first) + 1;  // worlds from before know no last one
  League& league = book().all[id] = {.id = id, .name = name, .notice = firstNotice(id)};
  join(leader, league, E_LEAGUE_JOB::LEADER);
  write(league, kFounded,
        {param(E_CONTENT_TYPE::STRING, {leader.name}), param(E_CONTENT_TYPE::STRING, {name})});
  return league;
}

void Leagues::join(Player& player, League& league, int job) {
  using namespace E_LEAGUE_UPDATE_ID;
  const auto isHim = [&player](const League::Candidate& candidate) { return candidate.player == player.id; };
  // His applications and invitations end in all leagues, not just in this one. A league that loses
  // an application is told; one that loses an invitation alone is not.
  for (auto& [id, each] : book().all) {
    const bool hadApplied = std::erase_if(each.applicants, isHim) > 0;
    std::erase_if(each.invited, isHim);
    if (hadApplied) tell(each, {APPLY});
  }
  // Set before the calls below, as the league's broadcast finds its members by this number and is
  // to reach him too.
  player.league = league.id;
  player.of<Membership>().league = league.name;
  player.of<Membership>().job = job;
  server_.world.castles.refresh(player);
  server_.world.contest.refreshOutput(player);
  // Who founds a league learns of it by the reply.
  if (job != E_LEAGUE_JOB::LEADER) tell(player, {LEAGUE_ID, E_LEAGUE_UPDATE_ID::APPLY, INVITE});
  tell(league, {NOTICE, MEMBER, APPLY, CONDITION, LEAGUE_EXP, PARTY});
  if (job == E_LEAGUE_JOB::FOLLOWER) write(league, kJoined, {param(E_CONTENT_TYPE::STRING, {player.name})});
}

void Leagues::leave(Player& player) {
  League* league = leagueOf(player);
  if (!league) return;
  // Helpers and caves are dealt with while he still has his league number.
  server_.world.helpers.endAll(player);
  server_.world.marches.leaveCaves(player);
  player.league = 0;
  player.of<Membership>().league.clear();
  player.of<Membership>().job = E_LEAGUE_JOB::FOLLOWER;
  player.of<Membership>().lastQuit = server_.now();
  server_.world.castles.refresh(player);
  server_.world.contest.refreshOutput(player);
  // He no longer counts as a member, so the broadcast to the league misses him and he is told
  // separately.
  tell(player, {E_LEAGUE_UPDATE_ID::LEAGUE_ID});
  tell(*league, {E_LEAGUE_UPDATE_ID::MEMBER});
  tellScene(server_, groundOf(league->id));
  if (!membersOf(*league).empty()) return;
  server_.world.contest.forget(league->id);
  // The number is noted before the league goes, so that `found` can't give it again. `league`
  // points into the map and must not be used after the erase.
  book().lastLeague = std::max(book().lastLeague, league->id);
  book().all.erase(league->id);
}

void Leagues::addExp(League& league, std::int64_t exp) {
  const int before = leagueLevelOf(league.exp);
  league.exp += exp;
  const int level = leagueLevelOf(league.exp);
  // A gain that passes several levels at once writes one line, with the level reached.
  if (level != before) write(league, kLevelUp, {param(E_CONTENT_TYPE::STRING, {std::to_string(level)})});
  tell(league, {E_LEAGUE_UPDATE_ID::LEAGUE_EXP});
}

/// Each page of the record has room of its own: there are banquets all day long.
void Leagues::write(League& league, int line, Value::List params) {
  constexpr int kMostOnAPage = 30;
  const Value entry = Value::record(
      {{"id", line}, {"time", static_cast<std::int64_t>(server_.now())}, {"param", std::move(params)}});
  league.log.push_back(entry);
  const auto isBeside = [page = pageOf(entry)](const Value& other) { return pageOf(other) == page; };
  // Removes the oldest lines of the same page until 30 are left: a 31st pushes out that page's
  // first and leaves other pages alone. The loop also shortens a log that was longer before.
  while (std::ranges::count_if(league.log, isBeside) > kMostOnAPage)
    league.log.erase(std::ranges::find_if(league.log, isBeside));
  for (const Player* member : membersOf(league))
    member->push(Cmd::league_new_log, Value::record({{"log", entry}}));
}

void Leagues::tell(const League& league, const Items& changed) const {
  for (const Player* member : membersOf(league)) member->push(Cmd::league_changes, listOf(changed));
}

void Leagues::tell(const Player& player, const Items& changed) {
  player.push(Cmd::my_league_changes, listOf(changed));
}

}  // namespace server
