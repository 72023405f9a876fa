#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "types/AttendantData.h"

namespace engine {
class Value;
}

/// A companion to choose for a lineup: the player's own, or one that somebody lends to his league.
struct LeagueHelpData {
  AttendantPtr companion;      // null where the player could lend one himself
  bool myDispath = false;      // the player lends it to the others
  std::int64_t player_id = 0;  // who lends it to him; 0 for his own
  std::string playerName;
  int playerdh = 0;  // the lender's rank
  int used = 0;      // not 0 once the player has used it

  int tid() const { return companion ? companion->tid : 0; }
};

/// Companions that the members of a league lend to each other for battles; a part of the league's record.
/// Outside of a league there are none.
class LeagueHelp {
 public:
  /// First the player's own one, or the free place for it, then those of the others: the ones that can still
  /// be used, and the strongest of them, first.
  std::vector<LeagueHelpData> getSortHelpData() const;
  /// Null when the player doesn't lend it.
  const LeagueHelpData* getLeagueHelpData(int companion, std::int64_t player) const;
  bool isMyDispathAttendant(int companion) const;

  int calcHasUsedHelpAttCount() const;
  int calcCanUseAssistNum() const;
  /// How many a player may use.
  static int getHelpLimit();
  bool checkCanUseHelpAtt() const { return canUseHelpAtt_; }
  bool checkCanDispathMyAtt() const;

 protected:
  void onLeagueHelpData(const engine::Value& data);
  void clearHelp() { *this = {}; }

 private:
  bool canUseHelpAtt_ = false;  // the server allows it
  std::vector<LeagueHelpData> my_att_;
  std::vector<LeagueHelpData> league_atts_;
};
