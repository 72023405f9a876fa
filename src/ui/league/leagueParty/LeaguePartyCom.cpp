#include "ui/league/leagueParty/LeaguePartyCom.h"

#include <cmath>

#include "GameClass.h"

static const GameModule gameModule("ui.league.leagueParty.LeaguePartyCom", &GameClass::leaguePartyCom);

LeaguePartyCom::LeaguePartyCom() {
  commands({
      {27022, {callback()}},
      {27024, {applyTo(&GameClass::leaguePartyDB), callback()}},
      {27025, {applyTo(&GameClass::leaguePartyDB), callback()}},
  });
  pushes({
      {27022, {applyTo(&GameClass::leaguePartyDB)}},
      {27023, {applyTo(&GameClass::leaguePartyDB), notify()}},
      {27026, {applyTo(&GameClass::leaguePartyDB)}},
      {27028, {[this](const Reply& push) { onEnd(push); }}},
  });
}

void LeaguePartyCom::reqPartyMove(const PartyPlace& place, Done done) {
  const auto whole = [](float number) { return static_cast<std::int64_t>(std::floor(number)); };
  request(27022, {3, place.desk_id, whole(place.position.x), whole(place.position.y)}, std::move(done));
}

/// A battle may lie over the hall: it shows the end once it is there again.
void LeaguePartyCom::onEnd(const Reply& push) {
  if (!isOpenOrCovered("LeaguePartyUI")) return;
  Game->leaguePartyDB->setResult({gainsOf(push.data["award"]), push.data["time"].toReal()});
  Game->notify(push.command, push.data);
}

// --- screens ---

void LeaguePartyCom::openLeaguePartyUI() {
  const auto enter = [this] {
    const LeaguePartyDB& party = *Game->leaguePartyDB;
    enterHall(party.isEarning() ? party.getAvailableDesk() : 0);
  };
  reqToGetPartyData(opening(enter));
}
