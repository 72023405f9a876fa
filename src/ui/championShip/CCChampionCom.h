#pragma once

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"

/// The championship of the rank arena's best. So far they can only sign up: rounds, bets and winners come
/// from a server that has them.
class CCChampionCom : public BaseCom {
 public:
  void reqSign() { request(Cmd::update_player_gain, {0}); }

  void openChampionPanel() { openMatchPanel(); }
  void openMatchPanel();
  void openSignPanel();
  void openBetPanel();
  void openFightPanel();
  void openSignListPanel();
  void openRulePanel();
  void openWinnerPanel();
  void openAwardPanel();
  void openWealthRankPanel(int board = kSample);

 private:
  static constexpr int kSample = 1002;  // the defenders of the first cave
};
