#pragma once

#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/SlgType.h"
#include "types/Triple.h"
#include "ui/slg/SlgAttacks.h"
#include "ui/slg/SlgTeams.h"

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

/// The player's side of the world map: his castle, his teams and what they do. What he keeps of it lies by
/// theme in the bases.
class SlgBaseCom : public BaseCom, public SlgTeams, public SlgAttacks {
 public:
  SlgBaseCom();
  void clear() override;
  void onDataReady() override { initMaxOpenTeam(); }
  void onDisconnected() override { isPlacing_ = false; }

  void reqParams() { request(31025, {0}); }
  const SlgParams& getParams() const { return params_; }
  /// How much of it is gathered in the time that the tables give for the triple.
  double calcCollectSpeed(const Triple& gathered) const;

  // --- the castle ---
  /// The key of its tile; 0 while it isn't placed.
  int getSelfPos() const { return pos_; }
  /// An `SLG_MY_CASTLE_STATE`.
  int getCastleState() const { return castleState_; }
  /// The area of the world in which it stands, 0 while that isn't known, and the highest that it may move to.
  int getSelfAreaId() const { return area_; }
  int getCanMoveMaxAreaId() const { return highestArea_; }
  /// 0 asks how it stands, 1 raises it from its ruins, 2 places the first one.
  void reqWorldPosState(int operation = 0, Done done = {}) { request(31149, {operation}, std::move(done)); }
  /// Has the first castle placed where there is none, and says whether it was needed. The map opens by itself
  /// once it stands.
  bool reqInitWorlCastle();
  void reqMoveCastle(int pos, Done done = {}) { request(31112, {pos}, std::move(done)); }
  /// With 0 the reply tells the price, `cost_gold`, of all that the castle lacks, `add_num`; 1 buys it.
  void reqBuyProsperity(int operation, Done done = {}) { request(31026, {operation}, std::move(done)); }

  // --- marches; how they go is told by pushes ---
  void reqMyMapInfo(Done done = {}) { request(31100, {0}, std::move(done)); }
  /// Sends a team to fight or to gather there.
  void reqWar(int pos, int team, Done done = {}) { request(31101, {pos, team}, std::move(done)); }
  void reqWarSpeedUp(int team, Done done = {}) { request(31102, {team}, std::move(done)); }
  void reqWarBackNow(int team, Done done = {}) { request(31103, {team}, std::move(done)); }
  void reqSpy(int pos, Done done = {}) { request(31106, {pos}, std::move(done)); }
  /// Whether the defence stands; without it nobody can be helped.
  void reqSetDefQueue(int isSet, Done done = {});

  // --- attacks and help ---
  void reqBeAckInfo() { request(31123, {0}); }
  void showSlgBeAttackView() { NOT_BUILT(); }
  bool checkInHelpDistance(int pos) const;
  /// Offers the defence to a player of the league whose castle stands there.
  void openLeagueHelpUI(std::int64_t player, int pos);
  void reqHelpLeague(int pos, std::int64_t player, Done done = {}) {
    request(31104, {pos, player}, std::move(done));
  }
  void reqHelpLeagueBack(std::int64_t player, Done done = {}) {
    request(31104, {0, player}, std::move(done));
  }
  /// Sends home whom this player has sent.
  void reqKickHelpLeague(std::int64_t player, Done done = {}) { request(31105, {player}, std::move(done)); }
  /// Calls the defence back from wherever it helps.
  void checkCanHelpLeagueBack();

  void reqMonKillInfo() { NOT_BUILT(); }
  void reqTreasureBoxInfo(bool /*isLogin*/) { NOT_BUILT(); }
  void reqGetFavoriteList() { NOT_BUILT(); }
  void reqCaveOpenList() { NOT_BUILT(); }
  void reqCaveMyInfo() { NOT_BUILT(); }
  void reqCaveConqueryShow() { NOT_BUILT(); }
  void reqTreasureMapOp(int /*operation*/) { NOT_BUILT(); }
  void reqWorldSpecNum() { NOT_BUILT(); }
  bool checkCaveInTimeOpen(int /*cave*/) const { return false; }
  SpecialSpots getSpecialInfo() const { NOT_BUILT({}); }
  /// What a mine of `WorldMineConfig` yields.
  void openPreciousMineTips(int /*mine*/) { NOT_BUILT(); }
  /// What the player does with the monster that guards a treasure.
  void reqTreasureMapEvent(int /*choice*/) { NOT_BUILT(); }
  /// Leads to the treasure of a map from the bag.
  void openTreasureMap(int /*tool*/) { NOT_BUILT(); }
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
  void update(double dt) override;
  void readParams(const engine::Value& data);
  void readMap(const engine::Value& data);
  void onTeams(const engine::Value& data);
  void onCastleMoved(const engine::Value& data);
  void onCastleState(const engine::Value& data);
  /// Once the player sees home or the map.
  void checkCastleRebuild();
  void readAreas(const engine::Value& data);

  SlgParams params_;
  int pos_ = 0;
  int castleState_ = SLG_MY_CASTLE_STATE::NotInit;
  bool isPlacing_ = false;  // the first castle is on its way
  int area_ = 0;
  int highestArea_ = 0;
};
