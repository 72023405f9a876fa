#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "types/Triple.h"

namespace engine {
class Value;
}

/// When the contest over the caves takes place today, in server time.
struct CaveTimes {
  double preview = 0;
  double opening = 0;
  double closing = 0;
};

/// One of those who took a cave.
struct CaveConqueror {
  int id = 0;  // his place among them, from 1
  std::string player_name;
  int dh = 0;
  int sex = 0;
  int avatar = 0;
  int pendant = 0;
  int liked = 0;  // not 0 once the player has praised him
  int liked_num = 0;
};

/// A cave in the contest.
struct ContestCave {
  int id = 0;
  int fl_level = 1;
  std::int64_t league_id = 0;  // that holds it; 0 for none
  std::string league_name;
  std::int64_t def_league_id = 0;
  int state = 0;
  int conquered_num = 0;  // counted towards the next level
  std::vector<CaveConqueror> conquerors;
};
std::vector<ContestCave> readContestCaves(const engine::Value& list);

/// The contest of the leagues over the caves, the rows of `WorldFairyLandConfig`, as the server tells of it.
class SlgContest {
 public:
  /// What the player has in a cave.
  struct MyCave {
    int last_conqueror_id =
        0;             // his place in its last conquest; 0 for no part in it, -1 for one without a place
    int levy_num = 0;  // how often he may still collect what it yields
    int fl_level = 1;
  };
  struct MyCaves {
    int liked = 0;  // conquerors that he has praised today
    std::map<int, MyCave> myCaveInfo;
  };

  /// As the server has last told of it; an empty record for what it hasn't.
  const ContestCave& getCave(int cave) const;

  int getCaveTurn() const { return turn_; }
  /// An `SLG_CAVE_OPEN_STATE`, of the contest or of one cave in it.
  int getCaveActState() const { return state_; }
  int getCaveOpenState(int cave) const;
  bool checkCaveInTimeOpen(int cave) const;
  /// The caves of this round.
  const std::set<int>& getCaveOpenList() const { return open_; }

  const MyCaves& getCaveMyInfo() const { return mine_; }
  /// Null when the player has nothing there.
  const MyCave* getCaveMyCaveInfo(int cave) const;
  /// How often he can collect, from one or all of them.
  int getCaveLevyRedNum(int cave) const;
  std::int64_t getCaveRedNum() const;

  static bool checkInCaveOpenDay();
  static CaveTimes getCaveOpenTime();
  /// When a cave opens, for the `state` of its record.
  static std::string getCaveOpenTimeDesc(int state);
  /// Seconds until it yields something again.
  static double getCaveNextOutputTime(bool isContested);
  /// What the player gets of it each time.
  std::vector<Triple> getCaveOutput(int cave, int level) const;

 protected:
  void clearContest();
  void readContest(const engine::Value& data);
  void readMyCaves(const engine::Value& data);
  void readMyCave(const engine::Value& record);
  void readPraise(const engine::Value& reply);
  void readCaves(const engine::Value& list);
  void readConquests(const engine::Value& list) { conquests_ = readContestCaves(list); }
  const std::vector<ContestCave>& getConquests() const { return conquests_; }

 private:
  int turn_ = 1;
  int state_ = 0;
  std::set<int> open_;
  MyCaves mine_;
  std::map<int, ContestCave> caves_;
  std::vector<ContestCave> conquests_;  // of the last round
};
