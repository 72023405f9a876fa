#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/bow/BowRecords.h"

struct DeployParams;

/// The arenas' controller.
class BowCom : public BaseCom {
 public:
  BowCom();

  // --- the ladder ---
  void reqToGetBowData(Done done = {}) { request(Cmd::ladder_season, {0}, std::move(done)); }
  /// The player's score, and today's award for his grade.
  void reqToGetBowRank(Done done = {}) { request(Cmd::ladder_grade, {0}, std::move(done)); }
  void reqToGetBowAward() { request(Cmd::ladder_award, {0}); }
  void reqToMatch() { request(Cmd::ladder_match, {0}); }
  /// Against the opponent that was found, with the lineup that is stored.
  void reqToBowBattle() { request(Cmd::ladder_fight, {0}); }
  /// The next opponent that is found is faced at once.
  void setStartMathch(bool starts) { startsMatch_ = starts; }
  bool isStartMatch() const { return startsMatch_; }

  // --- the rank arena ---
  void reqToBowSsList(Done done = {}) { request(Cmd::arena_places, {0}, std::move(done)); }
  /// Asks for the lineup of a player there, and tells it then.
  void reqToGetBowSsOtherData(std::int64_t player, const engine::Callback& done);
  void reqToGoBowSsBattle(int place, std::int64_t player) { request(Cmd::arena_fight, {place, player}); }
  /// Practises with this lineup. The callback only hears of success.
  void reqToSimulateBowSsBattle(std::int64_t player, const std::vector<int>& companions,
                                const std::vector<std::int64_t>& talismans, const engine::Callback& done);
  void buyBowssTimes() { buyTimes(992); }
  void buyBowTimes() { buyTimes(999); }

  // --- what the player calls out there: one of the stock slogans, and words of his own ---
  void reqToGetMySloganData(Done done = {}) { request(Cmd::my_slogan, {0}, std::move(done)); }
  void reqToSetMySloganData(int slogan, const std::string& words, Done done = {}) {
    request(Cmd::set_slogan, {slogan, words}, std::move(done));
  }

  void reqBowRecord(Done done = {}) { request(Cmd::arena_battles, {0}, std::move(done)); }

  // --- screens ---
  /// All arenas; a pointer shows the one with this number.
  void openBowListUI(int entry = 0);
  /// The ladder, on one of its tabs from 1 on.
  void openBowUI(int tab = 1);
  void openBowRankUI();
  void openBowSsUI();
  void openBowSsDailyRankUI();
  void openBowSsWeekRankUI();
  void openBowRecordUI(Arena arena = Arena::ladder);
  /// Beats an opponent of the rank arena again and again, without a look.
  void openBowssWipeOutUI(const DeployParams& params);

 private:
  void buyTimes(int goods);

  bool startsMatch_ = false;
};
