#include "ui/league/leagueParty/LeaguePartyCom.h"

#include "GameClass.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "lib/protocol/Commands.h"
#include "ui/league/LeagueCom.h"

using engine::Value;

static const GameModule leaguePartyComModule("ui.league.leagueParty.LeaguePartyCom",
                                             &GameClass::leaguePartyCom);

LeaguePartyCom::LeaguePartyCom() {
  commands({
      {Cmd::league_party, {applyTo(&GameClass::leaguePartyDB), callback()}},
      {Cmd::league_party_box, {applyTo(&GameClass::leaguePartyDB), callback()}},
  });
  pushes({
      {Cmd::league_party_move, {applyTo(&GameClass::leaguePartyDB)}},
      {Cmd::league_party_event, {applyTo(&GameClass::leaguePartyDB), notify()}},
      {Cmd::league_party_rounds, {applyTo(&GameClass::leaguePartyDB)}},
      {Cmd::league_party_end, {[this](const Reply& push) { onEnd(push); }}},
  });
}

void LeaguePartyCom::reqPartyMove(const PartyPlace& place, const engine::Callback& settled) {
  const Value::List pos{3, place.desk_id, std::int64_t(place.position.x), std::int64_t(place.position.y)};
  // The answer may still come after the time for it.
  const auto once = [settled, isOver = std::make_shared<bool>(false)] {
    if (!std::exchange(*isOver, true)) settled();
  };
  request(Cmd::league_party_move, pos, {this, [once](const Value&) { once(); }}, {this, once});
}

/// A battle may lie over the hall: it shows the end once it is there again.
void LeaguePartyCom::onEnd(const Reply& push) {
  if (!isOpenOrCovered("LeaguePartyUI")) return;
  Game->leaguePartyDB->setResult({gainsOf(push.data["award"]), push.data["time"].toReal()});
  Game->notify(push.command, push.data);
  Game->leagueCom->reqPlayerLeagueData();  // so that his contribution isn't told once more
}

// --- screens ---

void LeaguePartyCom::openLeaguePartyUI() {
  constexpr int kTries = 2;
  reqToGetPartyData(opening([this] { enterHall(kTries); }));
}

/// When a banquet begins, many come at once: who finds his desk taken looks for another one, and at last he
/// stands. Who has turned to something else meanwhile leaves.
void LeaguePartyCom::enterHall(int tries) {
  const LeaguePartyDB& party = *Game->leaguePartyDB;
  const int desk = tries > 0 && party.isEarning() ? party.getAvailableDesk() : 0;
  const auto open = [this, desk, tries, from = TapRequest::askedFrom()] {
    if (isOpenOrCovered("LeaguePartyUI")) return;  // by an earlier tap
    if (!from->isStillThere()) return reqPartyMove(PartyPlace());
    const bool isTaken = desk > 0 && Game->leaguePartyDB->getMyPosData().desk_id != desk;
    if (isTaken) return reqToGetPartyData({this, [this, tries](const Value&) { enterHall(tries - 1); }});
    reqToGetPartyData();  // nobody has told him yet of those who came meanwhile
    showHall();
  };
  reqPartyMove(desk > 0 ? PartyPlace{desk} : LeaguePartyDB::getDefaultPos(), {this, open});
}
