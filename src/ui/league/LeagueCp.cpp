/*
 * Keeps the state of the player's stay with another member, as the server reports it. onLeagueCp()
 * hands each command to its handler, and the getters and take methods read what was stored.
 */
#include "ui/league/LeagueCp.h"

#include <algorithm>

#include "config/LeagueCpQuestionConfig.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"

using engine::Value;

// Grows without new data, since only the start is kept: 300 seconds used at time 1000 give a start
// of 700, and at 1060 the result is 360.
double LeagueCp::getCurCpPassTime() const { return TimeUtil->getCurTimeStamp() - beginCpTime_; }

int LeagueCp::getMaxCurMaxAwardId() const {
  return cpgetAwardList_.empty() ? 0 : std::ranges::max(cpgetAwardList_);
}

void LeagueCp::onLeagueCp(int command, const Value& data) {
  if (command == Cmd::league_pair) onLeagueCpInfo(data);
  if (command == Cmd::league_pair_invitation) newCpInvistPlayerId_ = data["player_id"].toInt();
  if (command == Cmd::league_pair_event) onLeagueCpEvent(data["id"].toInt<int>());
  if (command == Cmd::league_pair_answer) {
    newCpEventId_ = 0;
    cpLastEventTime_ = TimeUtil->getCurTimeStamp();
  }
  if (command == Cmd::league_pair_end) onLeagueCpFinish(data);
}

void LeagueCp::onLeagueCpInfo(const Value& data) {
  beginCpTime_ = TimeUtil->getCurTimeStamp() - data["used_time"].toReal();
  cpLastEventTime_ = data["last_event"].toReal();
  cpPlayerId_ = data["opp_id"].toInt();
  // The server sends the full list, so the old one is dropped rather than added to.
  cpgetAwardList_.clear();
  for (const Value& award : data["got_awards"].items()) cpgetAwardList_.push_back(award.toInt<int>());
  if (cpPlayerId_ == 0) newCpEventId_ = 0;
}

void LeagueCp::onLeagueCpEvent(int event) {
  // An id without a row leaves a waiting event and its time as they were.
  if (!LeagueCpQuestionConfig.find(event)) return;
  newCpEventId_ = event;
  cpLastEventTime_ = TimeUtil->getCurTimeStamp();
}

void LeagueCp::onLeagueCpFinish(const Value& data) {
  // The partner's id is not touched here; it changes with league_pair data or clearCp().
  newCpEventId_ = 0;
  end_ = LeagueCpEnd{.have_award = data["have_award"].toInt() != 0,
                     .used_time = data["used_time"].toReal(),
                     .event_times = data["event_times"].toInt<int>(),
                     .reduced_time = data["reduced_time"].toReal()};
}
