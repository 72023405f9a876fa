#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The world map's state and the player's teams on it.
class SlgBaseCom : public Module {
 public:
  void reqParams() { NOT_BUILT(); }
  /// What the world allows the player: "att_renew" is the highest gradation of companions that can begin anew.
  engine::Value getParams() const { NOT_BUILT(engine::Value::record({{"att_renew", 3}})); }
  void reqWorldPosState() { NOT_BUILT(); }
  void reqMyMapInfo() { NOT_BUILT(); }
  void reqMonKillInfo() { NOT_BUILT(); }
  void reqTreasureBoxInfo(bool /*isLogin*/) { NOT_BUILT(); }
  void reqGetFavoriteList() { NOT_BUILT(); }
  void reqCaveOpenList() { NOT_BUILT(); }
  void reqCaveMyInfo() { NOT_BUILT(); }
  void reqCaveConqueryShow() { NOT_BUILT(); }
  void reqTreasureMapOp(int /*operation*/) { NOT_BUILT(); }
  /// Leads to the treasure of a map from the bag.
  void openTreasureMap(int /*tool*/) { NOT_BUILT(); }
  /// Teams are counted from 1.
  int getMaxTeamNum() const { return 5; }

  /// The contest over the caves; 1 to 4 are their cities.
  void openContestMainUi(int /*page*/) { NOT_BUILT(); }
  /// Reports that came by mail delete their mail.
  void openSpyReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }
  void opeSlgWarReportUI(const engine::Value& /*report*/, std::int64_t /*mail*/ = 0) { NOT_BUILT(); }
};
