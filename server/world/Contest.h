#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Daily.h"
#include "server/Kept.h"

struct WorldFairyLandSupplyConfigRow;

namespace server {

class Player;
class World;

/// One of those who took a cave.
struct Conqueror {
  int player = 0;
  std::set<int> praisedBy = {};  // players
};
KEPT(Conqueror, player, praisedBy)

/// What the contest has made of a cave. How it stands now, `Ground` knows. Players go by their ids.
struct CaveStory {
  int defender = 0;  // the league that held it when the round began
  int conquests = 0;
  std::vector<Conqueror> conquerors;  // of the last conquest, by their places

  // --- of the last round ---
  std::map<int, double> attackers;  // their points
  std::map<int, double> defenders;
  struct LeagueScore {
    int hits = 0;
    double damage = 0;
  };
  std::map<int, LeagueScore> leagues;
  std::map<int, int> sides;  // for which league each player has fought first

  /// Whether he has a part in what his league has won, or has fought against it and joined it since.
  bool sharesIn(const Player& player, int league) const;
};
KEPT(CaveStory, defender, conquests, conquerors, attackers, defenders, leagues, sides)
KEPT(CaveStory::LeagueScore, hits, damage)

/// Who has done most for a cave in a round: attackers, defenders and leagues have a board each.
enum class CaveBoard { Attackers, Defenders, Leagues };
constexpr int boardOf(int cave, CaveBoard kind) { return cave * 1000 + 1 + static_cast<int>(kind); }

/// What a player has in the caves, by their numbers.
struct CaveRights {
  struct Share {
    int place = 0;  // in the last conquest; 0 for no part in it, -1 for one without a place
    int levies = 0;
  };
  std::map<int, Share> shares;
};
KEPT(CaveRights, shares)
KEPT(CaveRights::Share, place, levies)

/// How many conquerors a player has praised.
struct Praises {
  Daily<int> today;
};
KEPT(Praises, today)

/// What players have bought for the fight, by caves and rows of `WorldFairyLandSupplyConfig`.
struct CaveSupplies {
  int round = 0;  // in another one it counts for nothing
  std::map<int, std::map<int, int>> bought;
};
KEPT(CaveSupplies, round, bought)

/// An evening on which caves are fought over.
struct ContestEvening {
  enum Step { Preview, Opening, Closing, Rest };

  double preview = 0;
  double opening = 0;
  double closing = 0;
  int next = Preview;  // the step that is still to come

  double timeOfNext() const;
};
KEPT(ContestEvening, preview, opening, closing, next)

/// How far the contest has come.
struct ContestCourse {
  int round = 1;
  int state = 0;
  ContestEvening evening;
  std::set<int> open;
  std::set<int> conquests;  // of the last round
  std::map<int, CaveStory> stories;
};
KEPT(ContestCourse, round, state, evening, open, conquests, stories)

/// The leagues' contest over the caves, on two evenings a week. Whoever beats down the last guard of a cave
/// takes it for his league, which holds it until somebody else does.
class Contest : public engine::Object {
 public:
  explicit Contest(World& world) : world_(world) {}
  /// From now on it takes place by itself.
  void start();
  /// At once, for so many seconds.
  void hold(double seconds);

  int getRound() const { return course().round; }
  /// An `SLG_CAVE_OPEN_STATE`.
  int getState() const { return course().state; }
  /// Those that are fought over in this round, up to the end of the day.
  const std::set<int>& getOpen() const { return course().open; }
  CaveStory& storyOf(int cave) { return course().stories[cave]; }
  /// How many contests are still to come before the cave is fought over again: 0 for the next one.
  int roundsUntil(int cave) const;
  /// The stamp of the day on which a contest after the next one takes place.
  double dayOf(int roundsAhead) const;

  /// Somebody has beaten down guards of a cave.
  void score(Player& attacker, int cave, std::int64_t points);
  /// He has driven attackers back.
  void defend(const Player& defender, int cave, std::int64_t points);
  /// He has bought supplies, which count for the side of his league.
  void supply(const Player& player, int cave, std::int64_t points);
  /// The league has ended: its caves are free.
  void forget(int league);
  CaveSupplies& suppliesOf(Player& player) const;
  /// How many of a supply he has bought for the cave. Some count for his whole league.
  int boughtFor(Player& player, int cave, const WorldFairyLandSupplyConfigRow& supply) const;
  /// By how much what he and his league have bought strengthens him there.
  double bonusOf(Player& player, int cave) const;
  /// The caves of his league raise what his city yields, and they or his league have changed.
  void refreshOutput(Player& player) const;

  // --- messages ---
  engine::Value describeState() const;
  engine::Value describeCave(int cave, const Player& reader);
  engine::Value describeCaves(const Player& reader);
  engine::Value describeMine(Player& player);
  engine::Value describeShare(Player& player, int cave);
  engine::Value describeConquests(const Player& reader);

 private:
  ContestCourse& course() const;
  /// Points on the board of attackers or defenders.
  void addPoints(std::map<int, double> CaveStory::*board, const Player& player, int cave,
                 std::int64_t points);
  void settleCaves();
  void wait();
  void plan(const ContestEvening& evening);
  void planNext();
  void step();

  void announce();
  void open();
  void close();
  void rest();

  void conquer(int cave);
  void sendNeighbours();
  void yield();
  void yieldLater();
  void tellCaves();
  void tellState() const;
  void log(int line, engine::Value::List words) const;

  World& world_;
  int plan_ = 0;  // steps of an earlier plan have no effect
};

}  // namespace server
