#pragma once

#include <vector>

#include "data/BaseCom.h"

/// Leaderboards that code names; `RankConfig` has all.
namespace E_RANK_TYPE {
enum Type {
  DH = 3,
  AttendantCount = 4,
  AttendantLevel = 5,
  ACH = 6,
  BOW = 8,
  DEVIL_TOWN = 9,
  TALISMAN = 16,
  BOW_SS_DAILY = 18,
  BOW_SS_WEEKLY = 19,
  GHOST_DUP = 20,
  MONSTER_DUP = 21,
  MONSTER_II_DUP = 22,
  DONGFU = 23,
  SLG_CONTEST = 1000,  // times a cave's number, with the kind of board added
};
}  // namespace E_RANK_TYPE

/// The leaderboards' controller.
class RankCom : public BaseCom {
 public:
  RankCom();

  static constexpr int kPage = 20;
  /// The board from one rank to another, and where the player stands on it.
  void reqRankList(int type, int first = 1, int last = kPage, Done done = {});
  /// Only where the player stands; `ON_RANK_UPDATE` tells when it has come.
  void reqRank(int type, Done done = {});

  /// With certain boards it shows these in place of all that everybody may look up.
  void openRankUI(int type = E_RANK_TYPE::DONGFU, const std::vector<int>& boards = {});
};
