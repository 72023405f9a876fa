#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Module.h"
#include "types/Triple.h"

namespace engine {
class Value;
}

/// A pool that companions are drawn from.
struct TavernPool {
  int id = 0;
  std::string bg;
  std::string name;               // a picture, too
  std::vector<Triple> condition;  // its first one tells why the pool is closed
  bool is_open = false;           // its conditions are met, and its activity runs
  bool is_open_withAct = false;   // it belongs to an activity
  bool month_card_effect = false;
  int single_item_id = 0;  // the ticket for a draw, 0 for none
  int multi_item_id = 0;   // for five
};

/// Companions who bring a reward once they have all been gained.
struct CombiAtlas {
  enum State { TAKEN = 0, CLAIMABLE = 1, INCOMPLETE = 2 };

  int id = 0;
  int process = 0;
  int state = INCOMPLETE;
  std::string name;
  std::vector<int> combine;
  std::vector<Triple> attrs_per;
  std::vector<Triple> attrs;
};

/// Who can be recruited from which rank on.
struct DhRecruits {
  struct Rank {
    int dh = 0;
    std::vector<int> companions;
  };
  int gradation = 0;
  std::vector<Rank> ranks;  // the highest first
};

/// What the server tells about recruiting, and what draws cost by it. The atlas is here as well: who has been
/// gained, and which rewards wait for it. Counts of draws are 1 for a single one; any other is five at once.
class TavernDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- pools ---
  /// Open ones first, and of them those of activities.
  std::vector<TavernPool> getTavernList() const;
  static TavernPool parseTavernData(int pool);
  static bool isOpen(int pool);
  /// Seconds to the next free draw; there is one when none are left.
  double getRefreshTime(int pool) const;
  /// Seconds that the pool's activity still runs, 0 without one.
  static double getActLeftTime(int pool);
  /// A ticket when there is one. A free draw isn't considered.
  Triple getLotteryDrawCost(int pool, int count) const;
  int getDivtTimesByType(int pool) const;
  /// Draws that count for the price and the limit.
  int getLdGoldDrawCount(int pool) const;
  /// How many of them the player's VIP level allows. From `kUnlimited` on nobody is told.
  static int getOneDrawLimitCount(int pool);
  static constexpr int kUnlimited = 9999;

  std::int64_t getLotteryDrawRedByTimes(int pool, int count) const;
  std::int64_t getTavernRedNum() const;

  /// The items that companions are recruited for, and how many the player has.
  static std::vector<Triple> getDrawDropItems();
  /// Up to the first rank that the player hasn't reached, by gradation from the highest on.
  static std::vector<DhRecruits> getAllDhAttList();

  // --- the atlas ---
  bool singleAtalsHasGain(int tid) const { return singleAtlas_.contains(tid); }
  const std::set<int>& getSingleAtlasList() const { return singleAtlas_; }
  /// Whether its entry can be activated, or enough chips are there to compose the companion.
  bool getSingleAtlasCanGetNum(int tid) const;
  bool getAttendantRedNumByGradation(int gradation) const;
  bool getAllSingleAtlasCanGetNum() const;

  std::vector<CombiAtlas> getCombiList() const;
  CombiAtlas getCombiDataById(int id) const;
  bool isCombiCanGet(int id) const { return getCombiDataById(id).state == CombiAtlas::CLAIMABLE; }
  bool isCombiAlreadyGet(int id) const { return getCombiDataById(id).state == CombiAtlas::TAKEN; }
  int getCombiUngetNum() const;
  std::vector<int> getTakenCombinations() const;

 private:
  struct Draws {
    int all = 0;
    int paid = 0;
  };
  struct Progress {
    int process = 0;
    int state = CombiAtlas::INCOMPLETE;
  };
  void readPools(const engine::Value& data);
  void readSingleAtlas(const engine::Value& list);
  void readCombinations(const engine::Value& list);

  std::map<int, double> freeTimes_;  // when the next free draw of a pool comes
  std::map<int, Draws> draws_;       // by pool
  std::set<int> singleAtlas_;
  std::map<int, Progress> combinations_;
};
