#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "server/Daily.h"
#include "server/Kept.h"
#include "types/LeagueType.h"

namespace server {

class GameServer;
class Player;

constexpr int kNoMember = 27003003;  // a result code: he has left, or the league has ended

/// What a player is to his league.
struct Membership {
  std::string league;  // its name; empty for none
  int job = E_LEAGUE_JOB::FOLLOWER;
  std::int64_t contribution = 0;  // all that he has ever had
  std::int64_t active = 0;
  Daily<bool> hasDonated;
  Daily<std::map<int, int>> tasks;  // how often he has done each
  std::map<int, int> skills;        // their levels, by `E_L_SKILL_TYPE`
  double lastQuit = 0;              // when he has last left a league
};
KEPT(Membership, league, job, contribution, active, hasDonated, tasks, skills, lastQuit)

struct League {
  /// Somebody who wants to join, or whom the league wants.
  struct Candidate {
    int id = 0;  // of the application or invitation
    int player = 0;
  };

  int id = 0;
  std::string name;
  std::string notice;
  std::int64_t exp = 0;
  int lowestRank = 0;  // for those who want to join; 0 takes everybody
  std::int64_t lowestPower = 0;
  bool isOpen = true;     // who may join need not wait for an answer
  double banquetEnd = 0;  // the banquet is open until then
  std::vector<Candidate> applicants;
  std::vector<Candidate> invited;
  engine::Value::List log;
};
KEPT(League, id, name, notice, exp, lowestRank, lowestPower, isOpen, banquetEnd, applicants, invited, log)
KEPT(League::Candidate, id, player)

struct LeagueBook {
  std::map<int, League> all;
  int lastId = 0;      // of applications and invitations
  int lastLeague = 0;  // numbers aren't given twice, as much is kept by them
};
KEPT(LeagueBook, all, lastId, lastLeague)

/// All leagues of the world.
class Leagues : public engine::Object {
 public:
  explicit Leagues(GameServer& server) : server_(server) {}

  const std::map<int, League>& all() const { return book().all; }
  /// Null when there is none.
  League* find(std::int64_t id);
  League* leagueOf(const Player& player);
  /// The empty text for 0.
  std::string nameOf(int league);
  std::vector<Player*> membersOf(const League& league) const;
  Player* leaderOf(const League& league) const;
  bool hasRoom(const League& league) const;

  League& found(Player& leader, const std::string& name);
  /// He must be in none, and the league have room.
  void join(Player& player, League& league, int job = E_LEAGUE_JOB::FOLLOWER);
  /// A league that nobody is in any more ends.
  void leave(Player& player);
  void addExp(League& league, std::int64_t exp);
  /// Adds a line to the league's record, a row of `LeagueLogConfig`.
  void write(League& league, int line, engine::Value::List params);

  // --- what clients then ask for anew ---
  using Items = std::vector<E_LEAGUE_UPDATE_ID::Type>;
  void tell(const League& league, const Items& changed) const;
  static void tell(const Player& player, const Items& changed);

  int nextId() { return ++book().lastId; }

 private:
  LeagueBook& book() const;

  GameServer& server_;
};

}  // namespace server
