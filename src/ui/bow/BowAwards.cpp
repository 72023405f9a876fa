// What the arenas' rankings earn, and the sweeps of the rank arena.

#include "GameClass.h"
#include "config/BowRankConfig.h"
#include "config/BowSsDailyAwardsConfig.h"
#include "config/BowSsWeekAwardsConfig.h"
#include "data/StringCfgCom.h"
#include "lib/protocol/Commands.h"
#include "types/Tools.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/common/RankAwards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SweepScreen.h"
#include "ui/deploy/DeployCom.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"

using engine::Value;

// The sweep screen needs an opponent, so this entry supplies place 3000 and leaves the other
// parameters at their defaults.
static const ScreenEntry bowAwardsEntries[] = {
    {"ui.bow.BowRankUI", "BowRankUI", [] { Game->bowCom->openBowRankUI(); }},
    {"ui.bow.BowSsDailyRankUI", "BowSsDailyRankUI", [] { Game->bowCom->openBowSsDailyRankUI(); }},
    {"ui.bow.BowSsWeekRankUI", "BowSsWeekRankUI", [] { Game->bowCom->openBowSsWeekRankUI(); }},
    {"ui.bow.BowssWipeOutUI", "BowssWipeOutUI", [] { Game->bowCom->openBowssWipeOutUI({.rank = 3000}); }},
};

namespace {

std::string tellScore(std::int64_t score) { return stringCfgCom.contentfmt("bow_my_score", score); }
std::string tellRank(const std::string& rank) { return stringCfgCom.contentfmt("bow_my_rank", rank); }

}  // namespace

/// Whoever has no rank yet is among the last.
void BowCom::openBowRankUI() {
  // Handed over as a function and not as a finished value, so rank and score are read only once
  // the screen is being opened, after the ranking's reply.
  const auto describe = [this] {
    const std::int64_t rank = Game->rankDB->getMyRank(E_RANK_TYPE::BOW);
    const std::vector<RankAward> awards = rankAwardsOf(BowRankConfig);
    // When findRankAward yields nothing, own becomes the last index, such as 7 for 8 awards. A
    // rank of 0 is shown as words and not as a number.
    return RankAwards{
        .screen = "BowRankUI",
        .owner = this,
        .title = stringCfgCom.content("bow_season_awards"),
        .awards = awards,
        .own = findRankAward(awards, rank).value_or(awards.size() - 1),
        .standing = tellRank(rank == 0 ? stringCfgCom.content("bow_tips_4") : std::to_string(rank)),
        .score = tellScore(Game->bowDB->getLastRankScore()),
        .openBoard = {Game, [] { Game->rankCom->openRankUI(E_RANK_TYPE::BOW); }}};
  };
  // Refreshes the score that describe reads from BowDB. Only the ranking's reply opens the screen;
  // nothing here waits for this one.
  reqToGetBowRank();
  Game->rankCom->reqRank(E_RANK_TYPE::BOW, opening([=, this] { openRankAwards({this, describe}); }));
}

void BowCom::openBowSsDailyRankUI() {
  const auto describe = [this] {
    const std::vector<RankAward> awards = rankAwardsOf(BowSsDailyAwardsConfig);
    // Without a matching bracket own stays empty here, as there is no fallback to the last award.
    // The standing comes from BowDB, which has words for places it does not number.
    return RankAwards{.screen = "BowSsDailyRankUI",
                      .owner = this,
                      .title = stringCfgCom.content("bow_ss_daily_awards"),
                      .awards = awards,
                      .own = findRankAward(awards, Game->bowDB->getBowSsMyRank()),
                      .standing = tellRank(Game->bowDB->getBowSsRankStr()),
                      .openBoard = {Game, [] { Game->rankCom->openRankUI(E_RANK_TYPE::BOW_SS_DAILY); }}};
  };
  // The reply to this request is what sets the player's place in BowDB, and both own and standing
  // depend on it, so the screen opens from its callback.
  reqToBowSsList(opening([=, this] { openRankAwards({this, describe}); }));
}

void BowCom::openBowSsWeekRankUI() {
  const auto describe = [this] {
    const std::int64_t rank = Game->rankDB->getMyRank(E_RANK_TYPE::BOW_SS_WEEKLY);
    const std::vector<RankAward> awards = rankAwardsOf(BowSsWeekAwardsConfig);
    // The rank comes from RankDB, but the score is read from CurrencyDB. As with the daily awards,
    // an unmatched rank leaves own empty.
    return RankAwards{.screen = "BowSsWeekRankUI",
                      .owner = this,
                      .title = stringCfgCom.content("bow_ss_week_awards"),
                      .awards = awards,
                      .own = findRankAward(awards, rank),
                      .standing = tellRank(RankDB::getRankName(rank)),
                      .score = tellScore(Game->currencyDB->getBowSsScore()),
                      .openBoard = {Game, [] { Game->rankCom->openRankUI(E_RANK_TYPE::BOW_SS_WEEKLY); }}};
  };
  Game->rankCom->reqRank(E_RANK_TYPE::BOW_SS_WEEKLY, opening([=, this] {
                           openRankAwards({this, describe});
                         }));
}

void BowCom::openBowssWipeOutUI(const DeployParams& params) {
  constexpr int kMost = 10;
  constexpr int kBatch = 5;
  // Copies place and player out of params, because sweeps run after this method has returned and
  // the reference may be gone by then. The answer callback goes along with each request, so the
  // reply gets back to the sweep that asked.
  const auto sweep = [this, place = params.rank, player = params.player_id](const SweepRun::Answer& answer) {
    request(Cmd::arena_sweep, {place, player}, answer);
  };
  // The awards shown follow the player's own stored place and not the opponent's: someone at 120
  // who sweeps 300 sees the bracket of 120. The sweeps left are read afresh from PlayerDB on each
  // call.
  openSweepScreen({
      .screen = "BowssWipeOutUI",
      .owner = this,
      .title = stringCfgCom.content("bow_wipe_title"),
      .awards = Game->bowDB->getRankAward(),
      .costs = {tools(kSweepTicket)},
      .getLeft = {Game->playerDB, [] { return Value(Game->playerDB->getBowSsLeftTimes()).toInt<int>(); }},
      .leftChangesOn = Cmd::update_player_attr,
      .aDay = kMost,
      .batch = kBatch,
      .buyMore = {this, [this] { buyBowssTimes(); }},
      .suspense = 0.6,
      .busy = "bow_wipe_busy",
      .sweep = {this, sweep},
  });
}
