/*
 * Holds the player's balloon, score and log together with the rankings, and derives from them what
 * the screens draw. setData overwrites the balloon with the server's record; between records the
 * small setters in the header move it on locally. Sizes and dial speed are computed from the
 * balloon and BallonConfig at each call, so they follow both kinds of change.
 */
#include "ui/theme/BalloonDB.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/BallonConfig.h"
#include "types/ThemeType.h"
#include "ui/league/LeagueDB.h"

using engine::Value;

namespace {

std::vector<ThemeRankEntry> entriesOf(const Value& records) {
  std::vector<ThemeRankEntry> entries;
  for (const Value& record : records.items()) {
    // The two values come as reals and are rounded to the nearest integer, so 2.6 becomes 3.
    entries.push_back({.rank = record["rank"].toInt(),
                       .name = record["name"].toText(),
                       .nick = record["nick"].toText(),
                       .value = std::llround(record["value"].toReal()),
                       .subvalue = std::llround(record["subvalue"].toReal())});
  }
  std::ranges::stable_sort(entries, {}, &ThemeRankEntry::rank);
  return entries;
}

float scaleOf(std::int64_t fullness) {
  constexpr int kGreatest = 3;
  constexpr double kLeast = 0.01;
  const auto whole = static_cast<double>(BallonConfig.blast_full(kGreatest));
  // The cube root makes the volume, not the width, grow with the fullness: an eighth of the
  // greatest kind's limit gives 0.5 + 0.01 = 0.51. The small addend keeps an empty balloon from
  // having scale 0.
  return static_cast<float>(kLeast + std::cbrt(static_cast<double>(fullness) / whole));
}

}  // namespace

void BalloonDB::setOpenList(const Value& ids) {
  open_.clear();
  for (const Value& id : ids.items()) open_.push_back(id.toInt<int>());
}

void BalloonDB::setData(const Value& record) {
  // A record without a tid changes nothing, neither score nor log.
  if (record["tid"].isNothing()) return;
  balloon_ = {.kind = record["tid"].toInt<int>(),
              .fullness = record["fullness"].toInt(),
              .times = record["times"].toInt<int>(),
              .isBlast = record["state"].toInt() == 0};
  score_ = record["score"].toInt();
  // The log is refilled from the record, so the old lines must go first or they would stand beside
  // the new ones.
  log_.clear();
  addLog(record["log"]);
}

float BalloonDB::getScale() const { return scaleOf(balloon_.fullness); }
float BalloonDB::getBlastScale() const { return scaleOf(BallonConfig.blast_full(balloon_.kind)); }
float BalloonDB::getSafeScale() const { return getBlastScale() / std::cbrt(2.0F); }

double BalloonDB::getDialVelo() const {
  constexpr double kPercent = 100;
  if (!hasStarted()) return 0;
  const Value& speeds = BallonConfig.speed(balloon_.kind);
  if (speeds.size() == 0) return 0;
  // Zero or less must be caught before the cast: 0 would index one past the end, and a negative
  // number would become a huge unsigned one.
  if (balloon_.times <= 0) return kPercent;
  // The speeds are matched from the end, so the last one belongs to the last blow. With 5 speeds,
  // 2 blows left read index 3; 8 blows left are cut to 5 and read index 0.
  const std::size_t left = std::min(static_cast<std::size_t>(balloon_.times), speeds.size());
  return speeds[speeds.size() - left].toReal() * kPercent;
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
  // A league ranking is searched for the league's name; in the others the first own line counts.
  const auto found = E_THEME_RANKING::isOfLeagues(type)
                         ? std::ranges::find(own, Game->leagueDB->getLeagueName(), &ThemeRankEntry::name)
                         : own.begin();
  // The pointer leads into the stored page, so it is good only until setRankingList replaces that
  // ranking.
  return found == own.end() ? nullptr : &*found;
}

std::int64_t BalloonDB::getMyRanking(int type) const {
  const ThemeRankEntry* const own = getOwnEntry(type);
  return own ? own->rank : 0;
}
