/*
 * Holds the companions lent within the league and answers questions about them for lineups. One
 * server message rebuilds both lists, the player's own and the others', and sorts the latter once
 * on arrival; the getters then only search, count or join them. Outside of a league the joined
 * list and the lookup give nothing, whatever data is still held.
 */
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
  // This resets canUseHelpAtt_ too, so it has to run before the message is read.
  clearHelp();
  canUseHelpAtt_ = data["can_use"].toInt() > 0;
  for (const Value& companion : data["my_att"].items()) {
    my_att_.push_back({.companion = parseAttendantData(companion), .myDispath = true});
  }
  for (const Value& member : data["league_atts"].items()) {
    for (const Value& companion : member["att"].items()) {
      league_atts_.push_back({.companion = parseAttendantData(companion),
                              .player_id = member["player_id"].toInt(),
                              .playerName = member["name"].toText(),
                              .playerdh = member["dh"].toInt<int>(),
                              .used = member["used"].toInt<int>()});
    }
  }
  // Negated values sort downwards: after the unused ones come first, level 50 (-50) goes ahead of
  // level 40 (-40). Full ties keep the message's order.
  std::ranges::stable_sort(league_atts_, {}, [](const LeagueHelpData& help) {
    return std::tuple(help.used, -help.companion->level, -help.companion->star, -help.companion->tid);
  });
}

std::vector<LeagueHelpData> LeagueHelp::getSortHelpData() const {
  if (!Game->playerDB->isInLeague() || !canUseHelpAtt_) return {};
  std::vector<LeagueHelpData> list{my_att_.empty() ? LeagueHelpData{.myDispath = true} : my_att_.front()};
  list.insert(list.end(), league_atts_.begin(), league_atts_.end());
  return list;
}

const LeagueHelpData* LeagueHelp::getLeagueHelpData(int companion, std::int64_t player) const {
  if (!Game->playerDB->isInLeague()) return nullptr;
  const auto found = std::ranges::find_if(league_atts_, [&](const LeagueHelpData& help) {
    return help.tid() == companion && help.player_id == player;
  });
  // The pointer leads into league_atts_ and holds only until the next onLeagueHelpData or
  // clearHelp.
  return found == league_atts_.end() ? nullptr : &*found;
}

bool LeagueHelp::isMyDispathAttendant(int companion) const {
  return std::ranges::any_of(my_att_, [&](const LeagueHelpData& help) { return help.tid() == companion; });
}

int LeagueHelp::calcHasUsedHelpAttCount() const {
  // With 5 lent and 3 of them unused, this gives 2.
  return static_cast<int>(league_atts_.size()) - calcCanUseAssistNum();
}

int LeagueHelp::calcCanUseAssistNum() const {
  return static_cast<int>(std::ranges::count(league_atts_, 0, &LeagueHelpData::used));
}

int LeagueHelp::getHelpLimit() { return SystemParamConfig.value(86).toInt<int>(); }

bool LeagueHelp::checkCanDispathMyAtt() const {
  return Game->playerDB->isInLeague() && canUseHelpAtt_ && calcHasUsedHelpAttCount() < getHelpLimit() &&
         my_att_.empty();
}
