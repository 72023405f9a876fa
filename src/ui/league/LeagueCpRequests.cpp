/*
 * Holds LeagueCom's part for two members who sit together: inviting, agreeing, parting and awards.
 * The first three share one command and differ in their CpStep, so they all go through
 * reqLeagueCpOper(). Replies and pushes are stored in LeagueDB.
 */
#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "lib/protocol/Commands.h"
#include "rules/Pairing.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/HallDB.h"

using engine::Value;

namespace {

Value::List seatOf(const HallPlace& place) {
  // A seat goes out as three whole numbers: x, y and direction.
  return {std::int64_t(place.position.x), std::int64_t(place.position.y), place.direction};
}

}  // namespace

void LeagueCom::listenToLeagueCp() {
  const Step store = applyTo(&GameClass::leagueDB);
  commands({
      {Cmd::league_pair_event, {store}},
      {Cmd::league_pair_answer, {store, callback()}},
  });
  pushes({
      {Cmd::league_pair, {store}},
      {Cmd::league_pair_invitation, {store}},
      {Cmd::league_pair_end, {store}},
  });
}

void LeagueCom::reqLeagueCpOper(CpStep step, std::int64_t player, const Value::List& seat,
                                const Value::List& otherSeat, Done done, engine::Callback timeout) {
  // Each seat follows its length. An invitation has no seats and sends [0, player, 0, [], 0, []];
  // agreeing sends 3 before each of the two.
  request(Cmd::league_pair_step, {step, player, seat.size(), seat, otherSeat.size(), otherSeat},
          std::move(done), std::move(timeout));
}

void LeagueCom::inviteToLeagueCp(std::int64_t player) {
  const auto tell = [] { Game->tipMsg(stringCfgCom.content("leagua_cp_tips4")); };
  reqLeagueCpOper(Ask, player, {}, {}, accepted(tell));
}

void LeagueCom::acceptLeagueCp(std::int64_t inviter, const HallPlace& own, const HallPlace& other) {
  reqLeagueCpOper(Agree, inviter, seatOf(own), seatOf(other));
}

void LeagueCom::stopLeagueCp(const engine::Callback& settled) {
  // settled runs after a reply as well as after a timeout, so the caller can go on in both cases.
  reqLeagueCpOper(Part, Game->leagueDB->getCpPlayerId(), {}, {},
                  {this, [settled](const Value&) { settled(); }}, settled);
}

void LeagueCom::askToStopLeagueCp() {
  Question question{.holds = [] { return Game->leagueDB->isMyInLeagueCp(); },
                    .send = [this] { stopLeagueCp(); },
                    .command = Cmd::league_pair_step};
  // The question gets a text only while the full time hasn't passed; a stay of exactly that length
  // still counts as early.
  if (Game->leagueDB->getCurCpPassTime() <= getPairLength())
    question.text = [] { return stringCfgCom.content("leagua_cp_tips5"); };
  ask(this, question);
}

void LeagueCom::reqLeagueGetAward(int award, Done done, engine::Callback timeout) {
  request(Cmd::league_pair_award, {award}, std::move(done), std::move(timeout));
}
