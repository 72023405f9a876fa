#include "ui/league/LeagueHelp.h"

#include <algorithm>
#include <tuple>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "engine/core/Value.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

void LeagueHelp::onLeagueHelpData(const Value& data) {
  clearHelp();
  m_canUseHelpAtt = data["can_use"].toInt() > 0;
  for (const Value& companion : data["my_att"].items()) {
    m_my_att.push_back({.companion = parseAttendantData(companion), .myDispath = true});
  }
  for (const Value& member : data["league_atts"].items()) {
    for (const Value& companion : member["att"].items()) {
      m_league_atts.push_back({.companion = parseAttendantData(companion),
                               .player_id = member["player_id"].toInt(),
                               .playerName = member["name"].toText(),
                               .playerdh = member["dh"].toInt<int>(),
                               .used = member["used"].toInt<int>()});
    }
  }
  std::ranges::stable_sort(m_league_atts, {}, [](const LeagueHelpData& help) {
    return std::tuple(help.used, -help.companion->level, -help.companion->star, -help.companion->tid);
  });
}

std::vector<LeagueHelpData> LeagueHelp::getSortHelpData() const {
  if (!Game->playerDB->isInLeague() || !m_canUseHelpAtt) return {};
  std::vector<LeagueHelpData> list{m_my_att.empty() ? LeagueHelpData{.myDispath = true} : m_my_att.front()};
  list.insert(list.end(), m_league_atts.begin(), m_league_atts.end());
  return list;
}

const LeagueHelpData* LeagueHelp::getLeagueHelpData(int companion, std::int64_t player) const {
  const auto found = std::ranges::find_if(m_league_atts, [&](const LeagueHelpData& help) {
    return help.tid() == companion && help.player_id == player;
  });
  return found == m_league_atts.end() ? nullptr : &*found;
}

bool LeagueHelp::isMyDispathAttendant(int companion) const {
  return std::ranges::any_of(m_my_att, [&](const LeagueHelpData& help) { return help.tid() == companion; });
}

int LeagueHelp::calcHasUsedHelpAttCount() const {
  return static_cast<int>(m_league_atts.size()) - calcCanUseAssistNum();
}

int LeagueHelp::calcCanUseAssistNum() const {
  return static_cast<int>(std::ranges::count(m_league_atts, 0, &LeagueHelpData::used));
}

int LeagueHelp::getHelpLimit() { return SystemParamConfig.value(86).toInt<int>(); }

bool LeagueHelp::checkCanDispathMyAtt() const {
  return Game->playerDB->isInLeague() && m_canUseHelpAtt && calcHasUsedHelpAttCount() < getHelpLimit() &&
         m_my_att.empty();
}
