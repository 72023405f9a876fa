/*
 * Starts purchases, receives their results from the server and answers the questions that screens
 * and the HUD ask about cards, VIP gifts and awards. Requests go out from here, while replies and
 * pushes come in through the steps set up in the constructor: they first change db_ and then send
 * an event on which the screens draw themselves again. Most answers are worked out from db_ and
 * the config tables at each call, so they follow the data without being updated. Reminders are
 * kept apart, in frcgRed_ and in daily records of LocalDB.
 */
#include "ui/recharge/RechargeCom.h"

#include <algorithm>

#include "GameClass.h"
#include "config/Products.h"
#include "config/RechargeAwardConfig.h"
#include "config/VipConfig.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "data/TapRequest.h"
#include "engine/Engine.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Phone.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/role/PlayerDB.h"
#include "util/MakerApi.h"
#include "util/PhoneCall.h"
#include "util/SdkUtil.h"

static const GameModule rechargeComModule("ui.recharge.RechargeCom", &GameClass::rcgCom);
static const SystemEntry rechargeComSystems[] = {
    {E_SYSTEM_TYPE::VIP,
     {.openFor =
          [](int level) {
            // Level 0 stands for no particular level, and the screen then shows the player's own.
            Game->rcgCom->openRcgView("vip", level > 0 ? std::optional(level) : std::nullopt);
          }}},
    {E_SYSTEM_TYPE::FIRST_CHARGE,
     {.open = [](int) { Game->rcgCom->openFrcgView(); },
      .waiting = [] { return Game->rcgCom->getRedNum(); },
      .waitingChangesOn = {GlobalEvent::ON_RCG_SUCCESS}}},
    {E_SYSTEM_TYPE::RECHARGE, {.open = [](int) { Game->rcgCom->openRcgView(); }}},
    {E_SYSTEM_TYPE::MONTH_WEEK_CARD,
     {.open = [](int) { Game->rcgCom->openMonthWeekCard(); },
      .waiting = [] { return Game->rcgCom->getMonthCardRed() ? 1 : 0; },
      .waitingChangesOn = {GlobalEvent::ON_RCG_SUCCESS}}},
};

namespace {

constexpr const char* kVipRecord = "vipRedRecord";
constexpr const char* kCardRecord = "monCardRed";

/// On which a card can be bought again.
int getLastDays(const Product& card) { return card.id == kWeekCard ? 2 : 5; }

// The end itself no longer counts as running, and neither does -1, the time of a card never
// bought.
bool isRunning(const CardRecord& card) { return card.time >= 0 && TimeUtil->getCurTimeStamp() < card.time; }

}  // namespace

// The order of the steps matters: data first, event second, or the listeners would draw the old
// state. An award or a gift that was taken is noted from the request's own fields in reply.sent. A
// finished payment changes nothing in db_; it is counted in paid_ and passed on.
RechargeCom::RechargeCom() {
  const Step apply = [this](const Reply& reply) { db_.onProtocol(reply.command, reply.data); };
  const Step tell = [] { Game->dispatchCustomEvent(GlobalEvent::ON_RCG_SUCCESS); };
  const Step tellSwitches = [] { Game->dispatchCustomEvent(GlobalEvent::ON_FUNC_STATE_CHANGE); };
  commands({
      {Cmd::top_up_award, {[this](const Reply& reply) { onAwardTaken(reply); }, tell, always(callback())}},
      {Cmd::vip_award,
       {[this](const Reply& reply) { db_.addGotGiftId(reply.sent["level"].toInt<int>()); }, tell,
        callback()}},
  });
  pushes({
      {Cmd::top_up_state, {apply, tell}},
      {Cmd::top_up_sum, {apply, tell}},
      {Cmd::top_up_done, {[this] { ++paid_; }, notify()}},
      {Cmd::vip_log, {apply, tell}},
      {Cmd::top_up_switches, {apply, tellSwitches}},
      {Cmd::top_up_lottery, {apply, tell}},
  });
}

void RechargeCom::clear() {
  db_.clear();
  // The reminder is due again after a reset. paid_ isn't set back, as reqRcg compares it with
  // nothing but its own earlier value.
  frcgRed_ = true;
}

const std::vector<Product>& RechargeCom::getRechargeConfig() {
  return getProducts(Game->loginDB->isVerifying());
}

// --- buying ---

/// Neither the payment service nor the test way has a reply that would end the tap, and the latter takes no
/// time: who taps twice means to pay once.
void RechargeCom::reqRcg(int product, bool showWait, Done done) {
  constexpr double kTwoTaps = 1;
  // Checked before the way of paying is chosen, so an unknown product is refused alike on each of
  // them.
  if (!findProduct(product, Game->loginDB->isVerifying())) {
    return Game->tipMsg(stringCfgCom.content("rcg_refused"));
  }
  const bool isDesktop = !isPhone();
  // This is the one way on which done is used. On the other two the result comes by push, and the
  // callback is dropped.
  if (!isDesktop && !sdk_util::isThirdSDK()) return request(Cmd::top_up, {product}, std::move(done));
  const engine::Value::List payload{product};
  if (TapRequest::isRepeated(Cmd::top_up, payload)) return;
  const auto tap = TapRequest::begin(Cmd::top_up, payload);
  // The empty callback is there to hold tap for a second. On the desktop onEnd holds it too, until
  // the test way has finished.
  engine::realTimeScheduler().after(kTwoTaps, {this, [tap] {}});
  if (isDesktop) {
    const auto onEnd = [this, tap, before = paid_](platform_util::TestTopUp result) {
      using enum platform_util::TestTopUp;
      if (result == Refused) Game->tipMsg(stringCfgCom.content("rcg_refused"));
      // Silence from the test way is no failure if the payment has arrived meanwhile. With paid_
      // at 3 before, a top_up_done push makes it 4, and no message appears.
      if (result == Unanswered && paid_ == before) Game->tipMsg(stringCfgCom.content("rcg_no_answer"));
    };
    return platform_util::rcgTest(product, {this, onEnd});
  }
  if (showWait && engine::phone().getPlatform() == "ios") openRcgWaitingView();
  sdk_util::recharge(product);
}

bool RechargeCom::canBuyCard(const Product& card) {
  constexpr double kDay = 86400;
  const double end = Game->rcgCom->getDB().getDataByType(card.type).time;
  // A week card can be bought again from 172800 seconds before its end, a month card from 432000.
  // A card that has ended or was never bought gives a negative difference and passes as well.
  return end - TimeUtil->getCurTimeStamp() <= getLastDays(card) * kDay;
}

void RechargeCom::buyCard(const Product& card) {
  // Asked here again because screens let a tap through even when they show the card as not for
  // sale.
  if (!canBuyCard(card)) return Game->tipMsg(stringCfgCom.contentfmt("remain_day_buy", getLastDays(card)));
  reqRcg(card.id, true);
}

/// Once the server has given it. What can be taken as well is asked for in turn.
void RechargeCom::onAwardTaken(const Reply& reply) {
  // The award must be noted before the next one is looked for. Otherwise getCanGetAwardId would
  // name the same id again and the requests would go round in a circle. The chain ends when
  // nothing more is due.
  db_.addAward(reply.sent["id"].toInt<int>());
  if (const auto next = getCanGetAwardId()) c2sGetAward(*next);
}

void RechargeCom::c2sGetLotteryData(Done done) {
  constexpr int kLottery = 13;
  if (!Game->actCom->isOpenAct(kLottery)) return done({});
  request(Cmd::top_up_lottery, {1301}, std::move(done));
}

// --- cards ---

bool RechargeCom::isBoughtMonthCard() const {
  return isRunning(db_.getDataByType(E_PRODUCT_TYPE::MONTH_CARD));
}
bool RechargeCom::isBoughtWeekCard() const { return isRunning(db_.getDataByType(E_PRODUCT_TYPE::WEEK_CARD)); }

// --- gifts of VIP levels ---

std::optional<int> RechargeCom::getGiftVipLv() const {
  // The lower level comes first: 5 until its gift is taken, then 8, then none. The player's own
  // level plays no part.
  for (const int level : {5, 8}) {
    if (!db_.hasGot(level)) return level;
  }
  return {};
}

std::vector<int> RechargeCom::getNotGotIds() const {
  std::vector<int> levels;
  // Level 0 is included, and levels without a row in VipConfig are passed over. At VIP 3 with gift
  // 2 taken, and rows for all, the result is 3, 1, 0.
  for (int level = Game->playerDB->getVip(); level >= 0; --level) {
    if (VipConfig.find(level) && !db_.hasGot(level)) levels.push_back(level);
  }
  return levels;
}

// --- the first top-up ---

std::optional<int> RechargeCom::getCanGetAwardId() const {
  for (const RechargeAwardConfigRow& award : RechargeAwardConfig.getRows()) {
    const auto id = static_cast<int>(award.id);
    // The first fitting row in the table's order wins, and a total equal to min_count is enough.
    if (award.min_count <= db_.getTotalRcg() && !db_.hasAward(id)) return id;
  }
  return {};
}

bool RechargeCom::isOpenFrcg() const {
  // Open before the first payment, and after it for as long as an award is still to be taken. Once
  // all that are due have been taken it closes, but a later payment that reaches another min_count
  // opens it again.
  return Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::FIRST_CHARGE) &&
         (db_.getTotalRcg() == 0 || getCanGetAwardId());
}

int RechargeCom::getRedNum() const {
  const auto waits = [this](const RechargeAwardConfigRow& award) {
    return award.min_count <= db_.getTotalRcg() && !db_.hasAward(static_cast<int>(award.id));
  };
  // With two awards due and the reminder still on this gives 3; a look at the offer brings it down
  // to 2.
  return static_cast<int>(std::ranges::count_if(RechargeAwardConfig.getRows(), waits)) +
         (getFRcgRed() ? 1 : 0);
}

void RechargeCom::setFRcgRed(bool isRed) {
  frcgRed_ = isRed;
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD);
}

// --- reminders of the day ---

bool RechargeCom::getVipRed() const { return Game->localDB->isResetDailyRecord(kVipRecord); }

void RechargeCom::setVipRed() {
  Game->localDB->setDailyRecord(kVipRecord);
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD);
}

bool RechargeCom::getMonthCardRed() const {
  // Once both cards run there is nothing to remind of, whatever the daily record says.
  return (!isBoughtMonthCard() || !isBoughtWeekCard()) && Game->localDB->isResetDailyRecord(kCardRecord);
}

void RechargeCom::setMonthCardRed() {
  Game->localDB->setDailyRecord(kCardRecord);
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD);
}

// --- screens ---

void RechargeCom::openFrcgView() {
  if (isOpenFrcg()) return openFirstRcgView();
  // If both of the great gifts have been taken there is no level to pass, and the page of the
  // player's own opens.
  openRcgView("vip", getGiftVipLv());
}
