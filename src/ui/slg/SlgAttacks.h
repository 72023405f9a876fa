#pragma once

#include <set>
#include <vector>

#include "rules/Marches.h"
#include "ui/slg/SlgTeam.h"

/// Somebody is on his way to the player.
struct IncomingAttack {
  int id = 0;  // the team that he will meet; 0 for the castle, `SlgHelpTeamId` for the castle that he helps
  double ack_start_time = 0;  // server time stamps
  double ack_time = 0;
  int num = 0;  // how many of them there are
  WorldUnit unit_info;
  TimeProgress progress;  // kept current by `SlgBaseCom`
};

/// A team of the player's league that stands in his castle.
struct LeagueHelper {
  WorldUnit unit_info;  // whose it is
  SlgTeam queue;
};

/// Attacks that are on their way to the player, and the help that his league and he give each other.
class SlgAttacks {
 public:
  const std::vector<IncomingAttack>& getBeAckInfo() const { return attacks_; }
  bool isBeAttack() const { return isAttacked_; }
  /// Attacks on the castle, or on the castle that he helps, concern the team that defends.
  bool checkTeamBeAck(int team) const { return attackedTeams_.contains(team); }

  /// The castle that the player's defence helps; its tile is 0 while it is at home.
  const WorldUnit& getMyHelpInfo() const { return helped_; }
  const std::vector<LeagueHelper>& getHelpMeInfos() const { return helpers_; }

 protected:
  void readAttacks(const engine::Value& list);
  void readHelp(const engine::Value& data);
  /// Time has passed: forgets those that have arrived, or whose target is back at home.
  void updateAttacks(double now);
  /// The castle lies in ruins, which nobody attacks.
  void forgetCastleAttack() { forgetAttack(0); }
  void clearAttacks();

 private:
  void forgetAttack(int id);
  void markTeams();
  /// Tells when the first attack begins, and when the last one is over.
  void tellBeginAndEnd();

  std::vector<IncomingAttack> attacks_;
  std::set<int> attackedTeams_;
  bool isAttacked_ = false;
  WorldUnit helped_;
  std::vector<LeagueHelper> helpers_;
};
