#pragma once

#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/Triple.h"

/// What the player's city and technologies allow him, as the server works it out. Times are in seconds, and
/// what isn't a number of things is a factor.
struct SlgParams {
  double build_free = 0;  // an upgrade that takes no longer any more ends for free
  double tech_free = 0;
  int build_queue = 0;  // beside the first
  int tech_queue = 0;
  double build_speed = 1;  // of the time that it takes, as the next two
  double tech_speed = 1;
  double expedition_speed = 1;
  double loading = 0;                                   // what soldiers carry
  std::map<std::pair<int, int>, double> collect_speed;  // by the types and ids of triples
  std::map<int, double> res_per_hour;                   // by city resources
  std::map<int, std::int64_t> res_max;
  int soldier_lv = 1;
  std::int64_t soldier_max = 0;
  int equip_limit = 0;       // the highest level that equipment can be refined to
  std::int64_t exp_min = 0;  // what companions learn in a minute of training
  int att_renew = 0;         // companions up to this gradation can be reborn
};

/// Rare monsters and mines that are on the map now: how many there are in an area of `WorldAreaConfig`.
struct SpecialSpots {
  struct Area {
    int id = 0;
    int count = 0;
  };
  std::vector<Area> spec_monster;
  std::vector<Area> spec_mine;
};

/// When the contest over the caves takes place today, in server time.
struct CaveTimes {
  double preview = 0;
  double opening = 0;
  double closing = 0;
};

/// The world map's state and the player's teams on it.
class SlgBaseCom : public BaseCom {
 public:
  SlgBaseCom();
  void clear() override { params_ = {}; }

  void reqParams() { request(31025, {0}); }
  const SlgParams& getParams() const { return params_; }
  /// How much of it is gathered in the time that the tables give for the triple.
  double calcCollectSpeed(const Triple& gathered) const;
  /// With 0 the reply tells the price, `cost_gold`, of all that the castle lacks, `add_num`; 1 buys it.
  void reqBuyProsperity(int operation, Done done = {}) { request(31026, {operation}, std::move(done)); }

  void reqWorldPosState() { NOT_BUILT(); }
  void reqMyMapInfo() { NOT_BUILT(); }
  void reqMonKillInfo() { NOT_BUILT(); }
  void reqTreasureBoxInfo(bool /*isLogin*/) { NOT_BUILT(); }
  void reqGetFavoriteList() { NOT_BUILT(); }
  void reqCaveOpenList() { NOT_BUILT(); }
  void reqCaveMyInfo() { NOT_BUILT(); }
  void reqCaveConqueryShow() { NOT_BUILT(); }
  void reqTreasureMapOp(int /*operation*/) { NOT_BUILT(); }
  SpecialSpots getSpecialInfo() const { NOT_BUILT({}); }
  /// What a mine of `WorldMineConfig` yields.
  void openPreciousMineTips(int /*mine*/) { NOT_BUILT(); }
  /// What the player does with the monster that guards a treasure.
  void reqTreasureMapEvent(int /*choice*/) { NOT_BUILT(); }
  /// Leads to the treasure of a map from the bag.
  void openTreasureMap(int /*tool*/) { NOT_BUILT(); }
  /// Teams are counted from 1.
  int getMaxTeamNum() const { return 5; }
  void setTeamSoldierNum(int /*team*/, std::int64_t /*soldiers*/) { NOT_BUILT(); }
  /// The team that stays to defend.
  int getDefTeamId() const { return 5; }
  /// What stands in the teams has changed, or who could.
  void updateDeployRedStatus() { NOT_BUILT(); }

  /// The area of the world in which the player's castle stands; 0 while that isn't known.
  int getSelfAreaId() const { NOT_BUILT({}); }
  /// Tells who has conquered the caves, once a contest is over. None takes place yet.
  void openCaveConqueryShowUi() {}
  /// The contest over the caves; 1 to 4 are their cities.
  void openContestMainUi(int /*page*/) { NOT_BUILT(); }
  /// How far it is, an `SLG_CAVE_OPEN_STATE`, and whether it takes place today.
  int getCaveActState() const { NOT_BUILT({}); }
  bool checkInCaveOpenDay() const { NOT_BUILT({}); }
  CaveTimes getCaveOpenTime() const { NOT_BUILT({}); }

  /// Whether the player is on the way to a treasure, whether he is or could be, and whether the guide shows.
  bool isInfindTreasure() const { NOT_BUILT({}); }
  bool checkTreasureRed() const { NOT_BUILT({}); }
  bool isShowTreasureGuide() const { NOT_BUILT({}); }
  /// Begins a hunt: 12 with the first of `TREASURE_MAP_ITEM`, 11 with the second.
  void reqUseTreasureMapId(int /*operation*/) { NOT_BUILT(); }
  /// Reports that came by mail delete their mail.
  void openSpyReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }
  void opeSlgWarReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }

 private:
  void readParams(const engine::Value& data);

  SlgParams params_;
};
