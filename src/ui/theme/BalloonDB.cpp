#include "ui/theme/BalloonDB.h"

#include <algorithm>

#include "GameClass.h"
#include "types/ThemeType.h"
#include "ui/league/LeagueDB.h"

using engine::Value;

namespace {

std::vector<ThemeRankEntry> entriesOf(const Value& records) {
  std::vector<ThemeRankEntry> entries;
  for (const Value& record : records.items()) {
    entries.push_back({.rank = record["rank"].toInt(),
                       .name = record["name"].toText(),
                       .nick = record["nick"].toText(),
                       .value = record["value"].toInt(),
                       .subvalue = record["subvalue"].toInt()});
  }
  std::ranges::stable_sort(entries, {}, &ThemeRankEntry::rank);
  return entries;
}

}  // namespace

void BalloonDB::setOpenList(const Value& ids) {
  open_.clear();
  for (const Value& id : ids.items()) open_.push_back(id.toInt<int>());
}

void BalloonDB::setRankingList(const Value& reply, int type) {
  rankings_[type] = {.info = entriesOf(reply["info"]), .self = entriesOf(reply["self"])};
}

const ThemeRanking& BalloonDB::getRankingList(int type) const {
  static const ThemeRanking none;
  const auto found = rankings_.find(type);
  return found == rankings_.end() ? none : found->second;
}

const ThemeRankEntry* BalloonDB::getOwnEntry(int type) const {
  const std::vector<ThemeRankEntry>& own = getRankingList(type).self;
  const auto found = E_THEME_RANKING::isOfLeagues(type)
                         ? std::ranges::find(own, Game->leagueDB->getLeagueName(), &ThemeRankEntry::name)
                         : own.begin();
  return found == own.end() ? nullptr : &*found;
}

std::int64_t BalloonDB::getMyRanking(int type) const {
  const ThemeRankEntry* const own = getOwnEntry(type);
  return own ? own->rank : 0;
}
