#include "ui/league/LeagueCp.h"

#include <algorithm>

#include "config/LeagueCpQuestionConfig.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"

using engine::Value;

double LeagueCp::getCurCpPassTime() const { return TimeUtil->getCurTimeStamp() - m_BeginCpTime; }

int LeagueCp::getMaxCurMaxAwardId() const {
  return m_CpgetAwardList.empty() ? 0 : std::ranges::max(m_CpgetAwardList);
}

void LeagueCp::onLeagueCp(int command, const Value& data) {
  if (command == 27050) onLeagueCpInfo(data);
  if (command == 27052) m_NewCpInvistPlayerId = data["player_id"].toInt();
  if (command == 27053) onLeagueCpEvent(data["id"].toInt<int>());
  if (command == 27054) {
    m_NewCpEventId = 0;
    m_CpLastEventTime = TimeUtil->getCurTimeStamp();
  }
  if (command == 27055) onLeagueCpFinish(data);
}

void LeagueCp::onLeagueCpInfo(const Value& data) {
  m_BeginCpTime = TimeUtil->getCurTimeStamp() - data["used_time"].toReal();
  m_CpLastEventTime = data["last_event"].toReal();
  m_CpPlayerId = data["opp_id"].toInt();
  m_CpgetAwardList.clear();
  for (const Value& award : data["got_awards"].items()) m_CpgetAwardList.push_back(award.toInt<int>());
  if (m_CpPlayerId == 0) m_NewCpEventId = 0;
}

void LeagueCp::onLeagueCpEvent(int event) {
  if (!LeagueCpQuestionConfig.find(event)) return;
  m_NewCpEventId = event;
  m_CpLastEventTime = TimeUtil->getCurTimeStamp();
}

void LeagueCp::onLeagueCpFinish(const Value& data) {
  m_NewCpEventId = 0;
  end_ = LeagueCpEnd{.have_award = data["have_award"].toInt() != 0,
                     .used_time = data["used_time"].toReal(),
                     .event_times = data["event_times"].toInt<int>(),
                     .reduced_time = data["reduced_time"].toReal()};
}
