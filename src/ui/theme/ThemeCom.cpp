#include "ui/theme/ThemeCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BallonConfig.h"
#include "config/BallonDescConfig.h"
#include "data/GameSystemCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/TimeEx.h"
#include "rules/ThemeTimes.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

using engine::Value;

static const GameModule gameModule("ui.theme.ThemeCom", &GameClass::themeCom);
static const SystemEntry systemEntry(E_SYSTEM_TYPE::POMELI_BUBBLE,
                                     {.open = [](int) { Game->themeCom->openBubbleView(); },
                                      .waiting = [] { return ThemeCom::getBubbleNum(); },
                                      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE}});

ThemeCom::ThemeCom() {
  // The replies don't name the ranking.
  const auto keepRanking = [this](const Reply& reply) {
    _DB.setRankingList(reply.data, reply.sent[0].toInt<int>());
  };
  const auto keepBlow = [this](const Reply& reply) {
    _DB.cutRemainTimes();
    if (reply.data["ret"] == 1) _DB.setBlast();
  };
  const auto startBought = [this](const Reply& reply) {
    for (const BallonConfigRow& row : BallonConfig.getRows()) {
      if (reply.sent[0] == row.tid) setCurBalloon(static_cast<int>(row.id));
    }
  };
  commands({
      {29001, {keepRanking, callback()}},
      {kBuy, {startBought}},
      {kBlow, {keepBlow, callback()}},
      {kAward, {[this] { _DB.setCurBalloon(0); }}},
      {kBalloon, {[this](const Reply& reply) { _DB.setData(reply.data); }, callback()}},
  });
  const auto keepOpen = [this](const Reply& push) {
    _DB.setOpenList(push.data["open"]);
    Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "theme");
  };
  pushes({{kOpen, {keepOpen}}, {kNews, {[this](const Reply& push) { _DB.addLog(push.data["log"]); }}}});
}

bool ThemeCom::isOpen(int activity) const { return std::ranges::count(_DB.getOpenList(), activity) > 0; }

std::string ThemeCom::getShowTime(int activity) {
  const auto period = themePeriodOf(activity, Game->playerDB->getServerOpenTime());
  if (!period) return "";
  return TimeEx::FormatTime1(period->start) + "至" + TimeEx::FormatTime1(period->end - 1);
}

void ThemeCom::c2sGetRankingList(int type, int first, int last, Done done) {
  request(29001, {type, first, last}, std::move(done));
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
  const Balloon& balloon = _DB.getBalloon();
  const std::int64_t whole = balloon.kind == 0 ? 1 : BallonConfig.blast_full(balloon.kind);
  const std::vector<std::string>* words = nullptr;
  for (const BallonDescConfigRow& row : BallonDescConfig.getRows()) {
    if (row.full * whole <= balloon.fullness * 100) words = &row.desc;
  }
  if (!words || words->empty()) return "";
  return words->at(static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(*words) - 1)));
}

void ThemeCom::setCurBalloon(int kind) {
  _DB.setCurBalloon(kind);
  Game->notify(kChosen);
}

void ThemeCom::c2sBlow(std::int64_t amount, const Done& done, const engine::Callback& timeout) {
  const int kind = _DB.getBalloon().kind;
  if (kind == 0) return timeout();
  const auto onReply = [this, amount, done](const Value& reply) {
    if (isRefused(reply)) _DB.addFullness(-amount);
    done(reply);
  };
  // Nobody knows whether the server has counted it.
  const auto onTimeout = [this, timeout] {
    c2sGetBubbleData();
    timeout();
  };
  request(kBlow, {kind, amount}, {this, onReply}, {this, onTimeout});
}

void ThemeCom::c2sBuyTools(int kind) { request(kBuy, {BallonConfig.tid(kind), 1}); }
