#pragma once

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"

/// The league's banquet: its hall, desks, heat and boxes.
class LeaguePartyCom : public BaseCom {
 public:
  LeaguePartyCom();

  /// Where the player goes, or that he leaves: no desk in the corner. The callback also hears of a refusal.
  void reqPartyMove(const PartyPlace& place, Done done = {});
  /// Something that warms the company, a row of `BanquetEventConfig`.
  void reqPartyAction(int event) { request(27023, {event}); }
  void reqToGetPartyData(Done done = {}) { request(27024, {0}, std::move(done)); }
  void reqToGetBox(int box) { request(27025, {box}); }

  /// The player takes a desk as long as that pays, and then sees the hall.
  void openLeaguePartyUI();
  void openLeaguePartyRankUI() { NOT_BUILT(); }
  void openLeaguePartyResultUI(const PartyResult& /*result*/) { NOT_BUILT(); }

 private:
  void enterHall(int /*desk*/) { NOT_BUILT(); }
  void onEnd(const Reply& push);
};
