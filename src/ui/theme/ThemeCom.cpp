/*
 * Keeps the state of two themed games, bubble gum and fishing, and talks to the server for them.
 * Answers and pushes go into db_ and fishingDB_, and screens learn of changes by notifications
 * such as kChosen, kBaitChosen and kResumed. A fishing round runs through setCurBait(),
 * c2sCasting(), c2sPutUp() and c2sDrawFishingAward(), and usually ends in endRound(). When a cast
 * or the drawing of its award is refused or stays unanswered, resumeRound() asks the server for
 * the state of the round; cast_ and draw_ are the timers that notice a missing answer.
 */
#include "ui/theme/ThemeCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BallonConfig.h"
#include "config/BallonDescConfig.h"
#include "config/FishBaitConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/PendingRequests.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/ThemeTimes.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Nodes.h"

using engine::Value;

static const GameModule themeComModule("ui.theme.ThemeCom", &GameClass::themeCom);
static const SystemEntry themeComSystems[] = {
    {E_SYSTEM_TYPE::POMELI_BUBBLE,
     {.open = [](int) { Game->themeCom->openBubbleView(); },
      .isOn = [] { return Game->themeCom->isOpenBubble(); },
      .waiting = [] { return Game->themeCom->isOpenBubble() ? ThemeCom::getBubbleNum() : 0; },
      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE}}},
    {E_SYSTEM_TYPE::FISHING,
     {.open = [](int) { Game->themeCom->openFishingView(); },
      .isOn = [] { return Game->themeCom->isOpen(E_THEME_ACTIVITY::FISHING); }}},
};

ThemeCom::ThemeCom() {
  // The replies don't name the ranking.
  const auto keepRanking = [this](const Reply& reply) {
    db_.setRankingList(reply.data, reply.sent["type"].toInt<int>());
  };
  const auto keepBlow = [this](const Reply& reply) {
    db_.cutRemainTimes();
    if (reply.data["ret"] == 1) db_.setBlast();
  };
  // Both games buy with the same command, so the item id that was sent is looked up in both
  // tables. The match becomes the current balloon or bait, which is how a bought one is used at
  // once.
  const auto startBought = [this](const Reply& reply) {
    for (const BallonConfigRow& row : BallonConfig.getRows()) {
      if (reply.sent["id"] == row.tid) setCurBalloon(static_cast<int>(row.id));
    }
    for (const FishBaitConfigRow& row : FishBaitConfig.getRows()) {
      if (reply.sent["id"] == row.item_id) setCurBait(static_cast<int>(row.id));
    }
  };
  commands({
      {Cmd::activity_rank, {keepRanking, callback()}},
      {Cmd::activity_buy, {startBought}},
      {Cmd::balloon_blow, {keepBlow, callback()}},
      {Cmd::balloon_award, {[this] { db_.setCurBalloon(0); }, callback()}},
      {Cmd::balloon, {[this](const Reply& reply) { db_.setData(reply.data); }, callback()}},
      {Cmd::fishing, {[this](const Reply& reply) { fishingDB_.setData(reply.data); }, callback()}},
  });
  const auto keepOpen = [this](const Reply& push) {
    db_.setOpenList(push.data["open"]);
    Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "theme");
  };
  // One push serves both games, and each database is given the same log.
  const auto keepNews = [this](const Reply& push) {
    db_.addLog(push.data["log"]);
    fishingDB_.addLog(push.data["log"]);
  };
  pushes({{Cmd::theme_activities, {keepOpen}}, {Cmd::activity_news, {keepNews}}});
}

// The timers must stop along with the data, or they would later act on a round that is no longer
// there.
void ThemeCom::clear() {
  db_ = {};
  fishingDB_ = {};
  draw_.stop();
  cast_.stop();
}

/// By the time that the cast is given up the next connection stands.
void ThemeCom::onDisconnected() {
  constexpr double kUntilNext = 5;
  if (cast_.isRunning()) waitForCast(kUntilNext);
}

bool ThemeCom::isOpen(int activity) const { return std::ranges::count(db_.getOpenList(), activity) > 0; }

std::string ThemeCom::getShowTime(int activity) {
  const auto period = themePeriodOf(activity, Game->playerDB->getServerOpenTime());
  if (!period) return "";
  // The end itself no longer belongs to the period. Taking 1 off makes an end at midnight fall on
  // the day before, the last one on which the game is open.
  return TimeEx::FormatTime1(period->start) + "至" + TimeEx::FormatTime1(period->end - 1);
}

void ThemeCom::c2sGetRankingList(int type, int first, int last, Done done) {
  request(Cmd::activity_rank, {type, first, last}, std::move(done));
}

// --- bubble gum ---

bool ThemeCom::isOpenBubble() const {
  return Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::POMELI_BUBBLE) &&
         isOpen(E_THEME_ACTIVITY::BUBBLE);
}

std::int64_t ThemeCom::getBubbleNum(int kind) {
  return Game->toolDB->getToolNum(static_cast<int>(BallonConfig.tid(kind)));
}

std::int64_t ThemeCom::getBubbleNum() {
  std::int64_t all = 0;
  for (const BallonConfigRow& row : BallonConfig.getRows()) all += getBubbleNum(static_cast<int>(row.id));
  return all;
}

std::string ThemeCom::getSpeak() const {
  const Balloon& balloon = db_.getBalloon();
  // Without a balloon there is no row to read, and 1 stands in for the full size.
  const std::int64_t whole = balloon.kind == 0 ? 1 : BallonConfig.blast_full(balloon.kind);
  const std::vector<std::string>* words = nullptr;
  for (const BallonDescConfigRow& row : BallonDescConfig.getRows()) {
    // Compares percentages without dividing. With a full size of 200 and a fullness of 90, a row
    // for 40 fits (8000 <= 9000) and one for 50 doesn't (10000). The last row that fits wins, so
    // the rows must rise by `full`.
    if (row.full * whole <= balloon.fullness * 100) words = &row.desc;
  }
  if (!words || words->empty()) return "";
  return words->at(static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(*words) - 1)));
}

void ThemeCom::setCurBalloon(int kind) {
  // Stored before it is told, so that listeners already find the new kind.
  db_.setCurBalloon(kind);
  Game->notify(kChosen);
}

void ThemeCom::c2sBlow(std::int64_t amount, const Done& done, const engine::Callback& timeout) {
  const int kind = db_.getBalloon().kind;
  // With no balloon nothing is sent, and the caller is told through `timeout` at once.
  if (kind == 0) return timeout();
  // After a time-out nobody knows whether the server has counted it, and so what its answer adds to.
  const auto isLate = std::make_shared<bool>(false);
  // A refusal takes the amount off the fullness again, which relies on its having been added
  // before the answer came. A late answer doesn't reach `done`; the data is fetched afresh
  // instead.
  const auto onReply = [this, amount, done, isLate](const Value& reply) {
    if (*isLate) return c2sGetBubbleData();
    if (isRefused(reply)) db_.addFullness(-amount);
    done(reply);
  };
  const auto onTimeout = [this, timeout, isLate] {
    *isLate = true;
    c2sGetBubbleData();
    timeout();
  };
  request(Cmd::balloon_blow, {kind, amount}, {this, onReply}, {this, onTimeout});
}

/// The award may have come before, or come all the same.
void ThemeCom::c2sDrawAward() {
  const auto onReply = [this](const Value& reply) {
    if (isRefused(reply)) c2sGetBubbleData();
  };
  request(Cmd::balloon_award, {0}, {this, onReply}, {this, [this] { c2sGetBubbleData(); }});
}

// The table gives the item id to buy, and the amount is always 1.
void ThemeCom::c2sBuyTools(int kind) { request(Cmd::activity_buy, {BallonConfig.tid(kind), 1}); }

// --- fishing ---

std::int64_t ThemeCom::getFishBaitNum(int bait) {
  return Game->toolDB->getToolNum(static_cast<int>(FishBaitConfig.item_id(bait)));
}

void ThemeCom::setCurBait(int bait) {
  fishingDB_.setBaitId(bait);
  Game->notify(kBaitChosen);
}

void ThemeCom::c2sBuyBait(int bait) { request(Cmd::activity_buy, {FishBaitConfig.item_id(bait), 1}); }

/// A cast costs a bait. So nobody casts again while the answer may still come.
void ThemeCom::c2sCasting(int score, const engine::Callback& done) {
  const auto onReply = [this, score, done](const Value& reply) {
    // The answer is there, so the timer must not resume the round as well.
    cast_.stop();
    if (isRefused(reply)) return resumeRound();
    // The answer names the catch, 0 when nothing has bitten. In that case there is nothing to
    // pull, and the award is drawn right after `done`.
    fishingDB_.setFish(reply["ret"].toInt<int>(), score);
    done();
    if (fishingDB_.getRound().fish == 0) c2sDrawFishingAward();
  };
  request(Cmd::fishing_cast, {fishingDB_.getBaitId(), score}, {this, onReply});
  // This timer takes the place of a time-out handler in the request, so that onDisconnected() can
  // set it to a shorter wait.
  waitForCast(PendingRequests::kLatestAnswer);
}

void ThemeCom::waitForCast(double patience) {
  cast_ = engine::realTimeScheduler().after(patience, {this, [this] { resumeRound(); }});
}

/// The award follows when the player has seen how it ends, even if he has left meanwhile.
void ThemeCom::c2sPutUp(int strength, const engine::Callback& done) {
  const auto onReply = [this, strength, done](const Value& reply) {
    constexpr double kLanding = 1;
    constexpr double kBreaking = 1.5;
    // Only an accepted answer with 0 means that the line has held; a refusal counts as a break.
    const bool holds = !isRefused(reply) && reply["ret"] == 0;
    holds ? fishingDB_.pull(strength) : fishingDB_.breakLine();
    done();
    const auto draw = [this] {
      // Asked again after the delay, because the round may have been cleared or resumed meanwhile.
      if (fishingDB_.isOver()) c2sDrawFishingAward();
    };
    if (fishingDB_.isOver()) common_util::doSthDelay(holds ? kLanding : kBreaking, {this, draw});
  };
  // Beyond kBest the line is torn at once, without waiting for the answer.
  if (strength > fishing::kBest) fishingDB_.breakLine();
  request(Cmd::fishing_pull, {fishingDB_.getBaitId(), strength}, {this, onReply},
          {this, [this] { resumeRound(); }});
}

void ThemeCom::c2sDrawFishingAward() {
  // While one drawing awaits its answer, further calls do nothing, so the award isn't asked for
  // twice.
  if (draw_.isRunning() || !isFishingStarted()) return;
  if (fishingDB_.getState() == E_FISHING_STATE::HOOKED) fishingDB_.breakLine();  // he has left it alone
  // Taken before the request and copied into the callbacks, because the round may have ended or
  // been fetched anew when they run.
  const FishingSettle settle = fishingDB_.getSettleData();
  const auto onReply = [this, settle](const Value& reply) {
    draw_.stop();
    if (isRefused(reply)) return resumeRound();
    // Of a catch whose bite this client hasn't seen it only knows what it has brought.
    const bool isUnknown = settle.award.empty() && Game->attrCom->hasKeptGains();
    if (isUnknown) Game->attrCom->tellKeptGains();
    // Gains were kept but this client has no award to show for them: then they are told by
    // themselves. With a known fish the result still follows; without one the round simply ends,
    // with no result screen.
    if (!isUnknown || !settle.fishName.empty()) return endRound(settle);
    fishingDB_.end();
    Game->notify(kResumed);
  };
  // The award may have come all the same.
  const auto giveUp = [this, settle] {
    // Runs after the state has been fetched. If no round is under way any more, the award has come
    // after all and the result is shown; otherwise the round goes on.
    const auto tell = [this, settle] {
      if (!isFishingStarted()) openFishingAward(settle);
    };
    resumeRound({this, tell});
  };
  request(Cmd::fishing_award, {0}, {this, onReply});
  draw_ = engine::realTimeScheduler().after(PendingRequests::kLatestAnswer, {this, giveUp});
}

/// Nothing has bitten: that shows once the cast has come to rest.
void ThemeCom::endRound(const FishingSettle& settle) {
  constexpr double kFlight = 1.3;
  const auto end = [this, settle] {
    // The delayed call may find that the round has already been ended or cleared, and must not
    // show its result then.
    if (!isFishingStarted()) return;
    fishingDB_.end();
    Game->notify(kResumed);
    // In a battle no result screen opens; the gains are told instead.
    if (Game->getScenceIdx() == SCENCE_ID::BATTLE) return Game->attrCom->tellKeptGains();
    openFishingAward(settle);
  };
  settle.fishName.empty() ? common_util::doSthDelay(kFlight, {this, end}) : end();
}

/// Nobody knows what the server has counted of a request that went wrong. A bait that it hasn't seen yet
/// stays chosen.
void ThemeCom::resumeRound(const engine::Callback& done) {
  // Read before the request, since its answer replaces the data. In any state but BAIT it stays 0,
  // and nothing is put back.
  const int bait = fishingDB_.getState() == E_FISHING_STATE::BAIT ? fishingDB_.getBaitId() : 0;
  const auto resume = [this, bait, done](const Value&) {
    if (bait != 0 && !isFishingStarted()) fishingDB_.setBaitId(bait);
    Game->notify(kResumed);
    done();
  };
  // A time-out takes the same way with an empty value, so the screens are told to resume even if
  // no fresh state has come.
  request(Cmd::fishing, {0}, {this, resume}, {this, [resume] { resume({}); }});
}
