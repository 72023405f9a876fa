#pragma once

#include "data/BaseCom.h"

/// The championship of the rank arena's best. So far they can only sign up: rounds, bets and winners come
/// from a server that has them.
class CCChampionCom : public BaseCom {
 public:
  void reqSign() { request(11111, {0}); }

  void openChampionPanel() { openMatchPanel(); }
  void openMatchPanel();
  void openSignPanel();
  void openBetPanel();
  void openFightPanel();
  void openSignListPanel();
  void openRulePanel();
  void openWinnerPanel();
  /// What the places of a ranking in a cave earn; the board counts as those of `RankDB`.
  void openAwardPanel(int board = kSample, int cave = 1, std::int64_t rank = 0);
  void openWealthRankPanel(int board = kSample);

 private:
  static constexpr int kSample = 2;  // the most powerful players
};
