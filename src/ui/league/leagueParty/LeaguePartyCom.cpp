#include "ui/league/leagueParty/LeaguePartyCom.h"

#include "GameClass.h"

using engine::Value;

static const GameModule gameModule("ui.league.leagueParty.LeaguePartyCom", &GameClass::leaguePartyCom);

LeaguePartyCom::LeaguePartyCom() {
  commands({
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

void LeaguePartyCom::reqPartyMove(const PartyPlace& place, const engine::Callback& settled) {
  const Value::List pos{3, place.desk_id, std::int64_t(place.position.x), std::int64_t(place.position.y)};
  // The answer may still come after the time for it.
  const auto once = [settled, isOver = std::make_shared<bool>(false)] {
    if (!std::exchange(*isOver, true)) settled();
  };
  request(27022, pos, {this, [once](const Value&) { once(); }}, {this, once});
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

void LeaguePartyCom::enterHall(int desk) {
  const auto open = [this, desk] {
    const bool isTaken = desk > 0 && Game->leaguePartyDB->getMyPosData().desk_id != desk;
    if (isTaken) return enterHall(0);
    showHall();
  };
  reqPartyMove(desk > 0 ? PartyPlace{desk} : LeaguePartyDB::getDefaultPos(), {this, open});
}
