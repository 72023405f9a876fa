#pragma once

#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/Triple.h"
#include "ui/slg/SlgBookmarks.h"
#include "ui/slg/SlgContest.h"
#include "ui/slg/SlgKills.h"
#include "ui/slg/SlgTreasures.h"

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

/// The world map's state and the player's teams on it.
class SlgBaseCom : public BaseCom,
                   public SlgContest,
                   public SlgTreasures,
                   public SlgBookmarks,
                   public SlgKills {
 public:
  SlgBaseCom();
  void clear() override;

  void reqParams() { request(31025, {0}); }
  const SlgParams& getParams() const { return params_; }
  /// How much of it is gathered in the time that the tables give for the triple.
  double calcCollectSpeed(const Triple& gathered) const;
  /// With 0 the reply tells the price, `cost_gold`, of all that the castle lacks, `add_num`; 1 buys it.
  void reqBuyProsperity(int operation, Done done = {}) { request(31026, {operation}, std::move(done)); }

  void reqWorldPosState() { NOT_BUILT(); }
  void reqMyMapInfo() { NOT_BUILT(); }
  void reqMonKillInfo(Done done = {}) { request(31107, {0}, std::move(done)); }
  /// What a mine of `WorldMineConfig` yields.
  void openPreciousMineTips(int /*mine*/) { NOT_BUILT(); }
  /// Teams are counted from 1.
  int getMaxTeamNum() const { return 5; }
  void setTeamSoldierNum(int /*team*/, std::int64_t /*soldiers*/) { NOT_BUILT(); }
  /// The team that stays to defend.
  int getDefTeamId() const { return 5; }
  /// What stands in the teams has changed, or who could.
  void updateDeployRedStatus() { NOT_BUILT(); }

  /// The area of the world in which the player's castle stands; 0 while that isn't known.
  int getSelfAreaId() const { NOT_BUILT({}); }
  /// Reports that came by mail delete their mail.
  void openSpyReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }
  void opeSlgWarReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }

  // --- the contest over the caves ---
  void reqCaveOpenList() { request(31300, {0}); }
  void reqCaveMyInfo() { request(31350, {0}); }
  void reqCaveConqueryShow() { request(31303, {0}); }
  /// Collects what a cave yields.
  void reqCaveCollect(int cave) { request(31351, {cave}); }
  /// Praises one of those who took it.
  void reqPrise(int cave, int conqueror) { request(31302, {cave, conqueror}); }
  void reqCaveSupply(int cave, int supply) { request(31322, {cave, supply}); }
  /// The contest over the caves; 1 to 4 are their cities.
  void openContestMainUi(int /*page*/) { NOT_BUILT(); }
  /// Tells once who has taken the caves in the last round.
  void openCaveConqueryShowUi();

  // --- treasures; the callbacks only hear of success ---
  void reqTreasureBoxInfo() { request(31131, {0}); }
  void reqGainTreasureBox() { request(31132, {0}); }
  /// Opens a box that stands on the map; 0 only asks how many he has opened today.
  void reqMapTreasureBox(int pos, Done done = {}) { request(31162, {pos}, std::move(done)); }
  /// On a hunt, an `E_TREASURE_OPT`.
  void reqTreasureMapOp(int operation, Done done = {}) { request(31160, {operation}, std::move(done)); }
  /// Begins a hunt with a map of `TREASURE_MAP_ITEM` and leads to the world map.
  void reqUseTreasureMapId(int tool);
  /// What the player does about that which he has dug up; 0 asks what it is.
  void reqTreasureMapEvent(int choice, Done done = {}) { request(31161, {choice}, std::move(done)); }
  /// The question that he has dug up, and the monster, a stage of `DungeonConfig`, that guards the treasure.
  void openTreasureEventUI(int /*kind*/, int /*question*/) { NOT_BUILT(); }
  void openTreasureMon(int /*stage*/) { NOT_BUILT(); }
  /// Asks whether to open the box on this tile of the map.
  void askToOpenBox(int pos);
  /// Lets what has been dug up happen to the player, once more when nothing has come of it yet.
  void onTreasureEventTrigger(int event, int subject);

  // --- bookmarks, search and rare things ---
  void reqGetFavoriteList(Done done = {}) { request(31140, {0}, std::move(done)); }
  /// An `E_BOOKMARK_OPT`.
  void reqAddFavorite(int operation, int pos, const std::string& name = {}, int type = 0) {
    request(31141, {pos, operation, name, type});
  }
  /// Shows others the place, or what a mail reports, in a channel of the chat.
  void reqFavoriteShare(int channel, int pos) { request(12008, {channel, pos}); }
  void reqShareWarReportOrSpy(int channel, std::int64_t mail) { request(12007, {channel, mail}); }
  /// By the types of `WorldSearchConfig`. The callback also hears of a refusal; 0 is no tile.
  void reqWorldSearch(int type, int subType, int level, Done done = {}) {
    request(31145, {type, subType, level}, std::move(done));
  }
  void reqWorldSpecNum() { request(31221, {0}); }

 private:
  void readParams(const engine::Value& data);
  /// Leads to the map, where the guide waits.
  void showTreasureGuide();
  void goOnHunting(const Reply& reply);
  void readFind(const engine::Value& data);

  SlgParams params_;
  engine::Timer treasureTold_;
};
