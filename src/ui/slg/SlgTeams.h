#pragma once

#include <cstdint>
#include <map>
#include <set>

#include "ui/slg/SlgTeam.h"

/// The player's teams on the world map, counted from 1. The last one defends his castle.
class SlgTeams {
 public:
  int getMaxTeamNum() const { return 5; }
  int getDefTeamId() const { return 5; }

  // --- which are unlocked ---
  bool checkTeamOpen(int team) const { return open_.contains(team); }
  bool checkDefTeamOpen() const { return checkTeamOpen(getDefTeamId()); }

  // --- where they are ---
  /// In no state while the server hasn't told of it.
  const SlgTeam& getTeamInfo(int team) const;
  const std::map<int, SlgTeam>& getTeamList() const { return teams_; }
  const std::string& getTeamName(int team) const { return getTeamInfo(team).name; }
  /// The first in an `SLG_TEAM_STATE`; null for none.
  const SlgTeam* getTeamInfoByState(int state) const;
  const SlgTeam& getDefTeamInfo() const { return getTeamInfo(getDefTeamId()); }
  /// Who leads the defence, by his template; 0 while nobody stands there.
  int getMyDefTeamAttInfo() const;
  bool checkTeamIsDeployed(int team) const;
  /// The team that marches on the tile, or gathers there; 0 for none.
  int checkPosIsMyAck(int pos) const;
  int checkPosIsMyCollect(int pos) const;
  bool checkAttendentInTeam(int companion) const;
  bool checkHasTeamOutSide() const;
  /// Of the strongest team that is at home.
  std::int64_t getMaxIdleTeamPower() const;

  void setTeamSoldierNum(int team, std::int64_t soldiers);

  /// Whether a companion or talisman that stands in no team has a free place in this one, while it is at
  /// home.
  bool isTeamDeployRed(int team) const { return deployRed_.contains(team) && getTeamInfo(team).isEditable(); }
  /// What stands in the teams has changed, or who could.
  void updateDeployRedStatus();

 protected:
  /// Finds out which are unlocked.
  void initMaxOpenTeam();
  /// A system has opened that may unlock one.
  void onSystemOpen(int system);
  /// The records of all teams; those that are missing stay at home without anybody.
  void fillTeams(const engine::Value& list);
  /// Those in the list have changed. The player hears of teams that are back.
  void updateTeams(const engine::Value& list);
  void updateTeamTimes(double now);
  void clearTeams();

 private:
  std::map<int, SlgTeam> teams_;
  std::set<int> open_{1};
  std::set<int> deployRed_;
};
