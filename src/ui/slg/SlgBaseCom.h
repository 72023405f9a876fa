#pragma once

#include <cstdint>

#include "NotBuilt.h"
#include "data/BaseCom.h"

/// What the player's city and technologies allow him, as the server works it out.
struct SlgParams {
  int equip_limit = 0;  // the highest level that equipment can be refined to
  int soldier_lv = 1;
  int att_renew = 0;             // the highest gradation of companions that can begin anew
  std::int64_t soldier_max = 0;  // the city has room for so many
};

/// The world map's state and the player's teams on it.
class SlgBaseCom : public BaseCom {
 public:
  SlgBaseCom();
  void clear() override { params_ = {}; }

  void reqParams() { request(31025, {0}); }
  const SlgParams& getParams() const { return params_; }
  void reqWorldPosState() { NOT_BUILT(); }
  void reqMyMapInfo() { NOT_BUILT(); }
  void reqMonKillInfo() { NOT_BUILT(); }
  void reqTreasureBoxInfo(bool /*isLogin*/) { NOT_BUILT(); }
  void reqGetFavoriteList() { NOT_BUILT(); }
  void reqCaveOpenList() { NOT_BUILT(); }
  void reqCaveMyInfo() { NOT_BUILT(); }
  void reqCaveConqueryShow() { NOT_BUILT(); }
  void reqTreasureMapOp(int /*operation*/) { NOT_BUILT(); }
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

  /// The contest over the caves; 1 to 4 are their cities.
  void openContestMainUi(int /*page*/) { NOT_BUILT(); }
  /// Reports that came by mail delete their mail.
  void openSpyReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }
  void opeSlgWarReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }

 private:
  void readParams(const engine::Value& data);

  SlgParams params_;
};
