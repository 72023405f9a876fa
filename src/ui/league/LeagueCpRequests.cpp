#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "rules/Pairing.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/HallDB.h"

using engine::Value;

namespace {

Value::List seatOf(const HallPlace& place) {
  return {std::int64_t(place.position.x), std::int64_t(place.position.y), place.direction};
}

}  // namespace

void LeagueCom::listenToLeagueCp() {
  const Step store = applyTo(&GameClass::leagueDB);
  commands({
      {27053, {store}},
      {27054, {store, callback()}},
  });
  pushes({
      {27050, {store}},
      {27052, {store}},
      {27055, {store}},
  });
}

void LeagueCom::reqLeagueCpOper(CpStep step, std::int64_t player, const Value::List& seat,
                                const Value::List& otherSeat, Done done, engine::Callback timeout) {
  request(27051, {step, player, seat.size(), seat, otherSeat.size(), otherSeat}, std::move(done),
          std::move(timeout));
}

void LeagueCom::inviteToLeagueCp(std::int64_t player) {
  const auto tell = [] { Game->tipMsg(stringCfgCom.content("leagua_cp_tips4")); };
  reqLeagueCpOper(Ask, player, {}, {}, accepted(tell));
}

void LeagueCom::acceptLeagueCp(std::int64_t inviter, const HallPlace& own, const HallPlace& other) {
  reqLeagueCpOper(Agree, inviter, seatOf(own), seatOf(other));
}

void LeagueCom::stopLeagueCp(const engine::Callback& settled) {
  reqLeagueCpOper(Part, Game->leagueDB->getCpPlayerId(), {}, {},
                  {this, [settled](const Value&) { settled(); }}, settled);
}

void LeagueCom::askToStopLeagueCp() {
  Question question{.holds = [] { return Game->leagueDB->isMyInLeagueCp(); },
                    .send = [this] { stopLeagueCp(); },
                    .command = 27051};
  if (Game->leagueDB->getCurCpPassTime() <= getPairLength())
    question.text = [] { return stringCfgCom.content("leagua_cp_tips5"); };
  ask(this, question);
}

void LeagueCom::reqLeagueGetAward(int award, Done done, engine::Callback timeout) {
  request(27056, {award}, std::move(done), std::move(timeout));
}
