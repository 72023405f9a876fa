#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "rules/Marches.h"
#include "server/Kept.h"
#include "types/SlgType.h"
#include "types/Triple.h"

KEPT(Gathering, start_time, end_time, speed, owns, mine)

namespace server {

class Player;
class World;

/// The team that stays at home.
inline constexpr int kDefenceTeam = 5;

/// A team of a player's.
struct TeamOf {
  Player* player = nullptr;
  int team = 0;

  bool operator==(const TeamOf&) const = default;
};

/// A team on its way. Tiles go by their keys.
struct March {
  std::int64_t id = 0;
  int player = 0;
  int team = 0;
  int from = 0;
  int to = 0;
  double start = 0;
  double end = 0;
  int state = SLG_WORLD_LINE_STATE::Atk;
};
KEPT(March, id, player, team, from, to, start, end, state)

struct MarchBook {
  std::map<std::int64_t, March> all;
  std::int64_t lastId = 0;
};
KEPT(MarchBook, all, lastId)

/// Where a team is when it isn't at home, and what it brings.
struct Expedition {
  int state = SLG_TEAM_STATE::Idle;
  std::int64_t march = 0;
  engine::Value target;  // as it was when the team set out
  int stay = 0;          // the tile where it gathers or defends
  Gathering gathering;
  std::vector<Triple> load;
};
KEPT(Expedition, state, march, target, stay, gathering, load)

/// The teams of all players, and their ways.
class Marches : public engine::Object {
 public:
  explicit Marches(World& world) : world_(world) {}
  /// Plans the arrivals of all that are on their way, and the ends of their stays.
  void start();

  // --- what players ask for; gives result codes ---
  int setOut(Player& player, int team, int pos);
  /// Lets the team arrive at once, for a price.
  int hurry(Player& player, int team);
  /// On its way out for a price, and from wherever it stays for nothing.
  int recall(Player& player, int team);

  // --- how things stand ---
  const std::map<std::int64_t, March>& all() const { return book().all; }
  Player& ownerOf(const March& march) const;
  /// As the map shows it, but for `line_type`.
  engine::Value describe(const March& march) const;
  bool isAtHome(Player& player, int team) const;
  /// By their mines.
  const std::map<int, TeamOf>& gatherers() const { return gatherers_; }
  /// Who gathers at a mine, or nobody.
  std::optional<TeamOf> findGatherer(int pos) const;
  /// What can still be gathered at a mine, whoever is at it.
  std::int64_t leftIn(int pos) const;
  /// Those who hold a cave.
  std::vector<TeamOf> garrisonOf(int pos) const;
  engine::Value describeGatherer(const TeamOf& gatherer) const;
  engine::Value describeTeam(Player& player, int team) const;
  engine::Value listTeams(Player& player) const;
  /// Who is on his way to the player's castle and teams.
  engine::Value listAttacks(Player& player) const;

  /// The player's client hears how the team stands.
  void tell(Player& player, int team) const;
  /// It hears of those that have changed, such as when their companions have grown.
  void refresh(Player& player) const;
  /// Those whom an attack on the tile concerns hear of all that are on their way to them.
  void tellAttacked(int pos) const;

  // --- what comes of an arrival ---
  /// What the team brings home.
  void load(Player& player, int team, const std::vector<Triple>& gains);
  void turnBack(March& march, int lineState);
  void gather(March& march, int mine);
  void hold(March& march);
  /// The castle has moved: those who are on their way home go there.
  void redirect(Player& player);
  /// Back from where it gathers or defends.
  void leave(const TeamOf& who);
  /// Who leaves his league doesn't hold its caves any more.
  void leaveCaves(Player& player);

 private:
  MarchBook& book() const;
  void follow(const March& march);
  void plan(const March& march);
  void planEnd(const TeamOf& gatherer);
  void arrive(std::int64_t id, double end);
  void comeHome(const March& march);
  void unload(Player& player, Expedition& expedition) const;
  /// Ends its stay, and gives what it has gathered into its load.
  void packUp(const TeamOf& who);
  std::optional<int> attackedTeam(Player& player, int pos) const;

  World& world_;
  std::map<int, TeamOf> gatherers_;  // by their mines
};

}  // namespace server
