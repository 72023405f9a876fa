#pragma once

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"

/// The league's banquet: its hall, desks, heat and boxes.
class LeaguePartyCom : public BaseCom {
 public:
  LeaguePartyCom();

  /// Where the player goes, or that he leaves (`PartyPlace()`). Whether the server has agreed or not, the
  /// store knows where he is when the call comes.
  void reqPartyMove(const PartyPlace& place, const engine::Callback& settled = {});
  /// Something that warms the company, a row of `BanquetEventConfig`.
  void reqPartyAction(int event) { request(Cmd::league_party_event, {event}); }
  void reqToGetPartyData(Done done = {}) { request(Cmd::league_party, {0}, std::move(done)); }
  void reqToGetBox(int box) { request(Cmd::league_party_box, {box}); }

  /// The player takes a desk as long as that pays, and then sees the hall.
  void openLeaguePartyUI();
  void openLeaguePartyRankUI();
  void openLeaguePartyResultUI(const PartyResult& result);

 private:
  void enterHall(int tries);
  static void showHall();
  void onEnd(const Reply& push);
};
