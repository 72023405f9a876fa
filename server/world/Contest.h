#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Daily.h"

struct WorldFairyLandSupplyConfigRow;

namespace server {

class Player;
class World;

/// One of those who took a cave.
struct Conqueror {
  Player* player = nullptr;
  std::set<int> praisedBy = {};  // players
};

/// What the contest has made of a cave. How it stands now, `Ground` knows.
struct CaveStory {
  int defender = 0;  // the league that held it when the round began
  int conquests = 0;
  std::vector<Conqueror> conquerors;  // of the last conquest, by their places

  // --- of the last round ---
  std::map<Player*, double> attackers;  // their points
  std::map<Player*, double> defenders;
  struct LeagueScore {
    int hits = 0;
    double damage = 0;
  };
  std::map<int, LeagueScore> leagues;
};

/// What a player has in the caves, by their numbers.
struct CaveRights {
  struct Share {
    int place = 0;  // in the last conquest; 0 for no part in it, -1 for one without a place
    int levies = 0;
  };
  std::map<int, Share> shares;
};

/// How many conquerors a player has praised.
struct Praises {
  Daily<int> today;
};

/// What players have bought for the fight, by caves and rows of `WorldFairyLandSupplyConfig`.
struct CaveSupplies {
  int round = 0;  // in another one it counts for nothing
  std::map<int, std::map<int, int>> bought;
};

/// The leagues' contest over the caves, on two evenings a week. Whoever beats down the last guard of a cave
/// takes it for his league, which holds it until somebody else does.
class Contest : public engine::Object {
 public:
  explicit Contest(World& world) : world_(world) {}

  /// From now on it takes place by itself.
  void begin();
  /// At once, for so many seconds.
  void hold(double seconds);

  int getRound() const { return round_; }
  /// An `SLG_CAVE_OPEN_STATE`.
  int getState() const { return state_; }
  /// Those that are fought over in this round, up to the end of the day.
  const std::set<int>& getOpen() const { return open_; }
  CaveStory& storyOf(int cave) { return stories_[cave]; }
  /// How many contests are still to come before the cave is fought over again: 0 for the next one.
  int roundsUntil(int cave) const;
  /// The stamp of the day on which a contest after the next one takes place.
  double dayOf(int roundsAhead) const;

  /// Somebody has beaten down guards of a cave.
  void score(Player& attacker, int cave, std::int64_t points);
  /// He has driven attackers back.
  void defend(Player& defender, int cave, std::int64_t points) {
    stories_[cave].defenders[&defender] += static_cast<double>(points);
  }
  CaveSupplies& suppliesOf(Player& player) const;
  /// How many of a supply he has bought for the cave. Some count for his whole league.
  int boughtFor(Player& player, int cave, const WorldFairyLandSupplyConfigRow& supply) const;
  /// By how much what he and his league have bought strengthens him there.
  double bonusOf(Player& player, int cave) const;

  // --- messages ---
  engine::Value describeState() const;
  engine::Value describeCave(int cave, const Player& reader);
  engine::Value describeCaves(const Player& reader);
  engine::Value describeMine(Player& player);
  engine::Value describeShare(Player& player, int cave);
  engine::Value describeConquests(const Player& reader);

 private:
  struct Evening {
    double preview;
    double opening;
    double closing;
  };
  void wait();
  void plan(const Evening& evening);
  void at(double time, void (Contest::*step)());

  void announce();
  void open();
  void close();
  void rest();

  void conquer(int cave);
  void sendNeighbours();
  void yield();
  void yieldLater();
  void tellAll(int command, const engine::Value& message) const;
  void tellState() const;
  void log(int line, engine::Value::List words) const;

  World& world_;
  int round_ = 1;
  int state_ = 0;
  int plan_ = 0;  // those of an earlier plan have no effect
  std::set<int> open_;
  std::set<int> taken_;      // in this round
  std::set<int> conquests_;  // of the last one
  std::map<int, CaveStory> stories_;
};

}  // namespace server
