/*
 * Keeps the player's activities up to date and answers what is open, until when, and how many
 * rewards wait. Replies and pushes from the server go into db_, after which the HUD is told to
 * count again. Since some things begin and end by the clock alone, a regular update compares what
 * is open with lastOpen_ and redraws on a change. Requests check their conditions here first and
 * are not sent if these fail.
 */
#include "ui/activity/ActivityCom.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/ActivityConfig.h"
#include "config/ActivityContentConfig.h"
#include "config/LotteryDrawConfig.h"
#include "config/SystemParamConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Meals.h"
#include "rules/OpeningTimes.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

static const GameModule activityComModule("ui.activity.ActivityCom", &GameClass::actCom);

namespace {

constexpr double kTick = 5;

/// The things that a draw of the open lottery costs.
std::int64_t countLotteryDraws() {
  const auto content = Game->actCom->getLotteryContenId();
  if (!content) return 0;
  // The price table goes by activity, so the way leads from the content back to its activity. The
  // result is how many of the items the player holds, not how many draws they pay for.
  const auto activity = ActivityContentConfig.activity_id(*content);
  return Game->toolDB->getToolNum(static_cast<int>(LotteryDrawConfig.cost_item_id(activity)));
}

bool isLottery(std::int64_t activity) {
  // The ids 10005 to 10010 between the two ranges don't count as lotteries.
  return (activity >= 10001 && activity <= 10004) || (activity >= 10011 && activity <= 10099);
}

std::optional<Period> periodOf(const ActivityConfigRow& row) {
  // The leading :: picks the function outside this namespace, which the one defined here would
  // otherwise hide. The server's opening time is needed for periods that count from it.
  return ::periodOf(row.time_type, row.start_time, row.end_time, Game->playerDB->getServerOpenTime());
}

/// The first item of an activity that the player takes part in.
const ActContent* findFirst(const ActivityDB& items, const ActivityConfigRow& row) {
  // The order in the row decides, not the order in which the items arrived.
  for (const std::int64_t content : row.content) {
    if (const ActContent* const held = items.getActContent(static_cast<int>(content))) return held;
  }
  return nullptr;
}

}  // namespace

// The ways into these systems from elsewhere. Game is used only inside the functions, so nothing
// here touches it while the table is being built. The lottery also recounts on item changes,
// because its number comes from the bag and not from activity data.
static const SystemEntry activityComSystems[] = {
    {E_SYSTEM_TYPE::ACTIVITY,
     {.open = [](int) { Game->actCom->openActView(); },
      .waiting = [] { return Game->actCom->getActRedNum(); }}},
    {E_SYSTEM_TYPE::WELFARE,
     {.open = [](int) { Game->actCom->openWelfareView(); },
      .waiting = [] { return Game->actCom->getWelfareRedNum(); }}},
    {E_SYSTEM_TYPE::GO_TO_ACT, {.open = [](int page) { Game->actCom->openActById(page); }}},
    {E_SYSTEM_TYPE::LOTTERY_ACT,
     {.open = [](int) { Game->actCom->openLotteryView(); },
      .isOn = [] { return Game->actCom->getLotteryContenId().has_value(); },
      .waiting = countLotteryDraws,
      .waitingChangesOn = {GlobalEvent::ON_TOOL_UPDATE}}},
    {E_SYSTEM_TYPE::SIGN_IN,
     {.open = [](int) { Game->actCom->openSignInView(); },
      .isOn = [] { return Game->actCom->bShowSignInView(); },
      .waiting = [] { return Game->actCom->get7CanSubmitNum(); }}},
    {E_SYSTEM_TYPE::LV_TEHUI, {.open = [](int) { Game->actCom->openRmbRcgView(); }}},
};

ActivityCom::ActivityCom() {
  const auto apply = [this](const Reply& reply) { db_.onProtocol(reply.command, reply.data); };
  const auto tell = [] { Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "activity"); };
  const auto tellUpdate = [] { Game->dispatchCustomEvent(GlobalEvent::ON_ACT_UPDATE, "activity"); };
  // What was read or eaten is taken from the request that was sent, not from the data of the
  // reply.
  const auto markRead = [this](const Reply& reply) { db_.addReadAct(reply.sent["id"].toInt<int>()); };
  const auto markEaten = [this](const Reply& reply) { db_.addGotIdx(reply.sent["index"].toInt<int>()); };
  // In each list the step that stores data stands before those that tell others, since the HUD
  // counts from db_.
  commands({
      {Cmd::act_read, {markRead, tell}},
      {Cmd::act_read_list, {apply, tell}},
      {Cmd::lottery, {apply, callback()}},
      {Cmd::lottery_draw, {apply, callback()}},
      {Cmd::meal, {markEaten, callback(), tell}},
  });
  // The lottery's log and pool and the cornucopia's log change no count of waiting rewards, so
  // they don't notify the HUD.
  pushes({
      {Cmd::act_list, {apply, tell}},
      {Cmd::act_update, {apply, tell, tellUpdate}},
      {Cmd::act_fund, {apply, tell}},
      {Cmd::act_investment, {apply, tell}},
      {Cmd::lottery_log, {apply}},
      {Cmd::lottery_pool, {apply}},
      {Cmd::cornucopia, {apply, tell}},
      {Cmd::cornucopia_log, {apply}},
      {Cmd::meals, {apply, tell}},
  });
  scheduleUpdate(kTick);
}

void ActivityCom::clear() {
  db_.clear();
  // An empty list never equals the four numbers that update gathers, so the next update reports
  // afresh.
  lastOpen_.clear();
}

/// Meals and offers begin and end without a word from the server.
void ActivityCom::update(double) {
  const auto meal = static_cast<std::size_t>(mealServedAt(TimeUtil->getTodaySecond()));
  // Only the meal and the lengths of the lists are compared: {1, 2, 6, 4} turning into {1, 1, 6,
  // 4} means that an offer has gone.
  std::vector<std::size_t> open{meal, getLvGiftLst().size(), getActIds().size(), getWelfareIds().size()};
  // Stores the new numbers and compares the old ones in one step. Without this stop everything
  // would be redrawn at each tick.
  if (std::exchange(lastOpen_, open) == open) return;
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "activity");
  Game->redraw(Cmd::act_list);
}

void ActivityCom::refreshData() {
  // Tells the HUD and redraws without comparing, unlike update, and leaves lastOpen_ as it is.
  db_.refreshData();
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "activity");
  Game->redraw(Cmd::act_list);
}

// --- requests ---

bool ActivityCom::checkVip(int content) const {
  const std::int64_t vip = ActivityContentConfig.vip(content);
  // Reaching the level is enough: content for VIP 3 is open to VIP 3. Otherwise the player is
  // shown the way to recharge, and the caller must stop.
  if (Game->playerDB->getVip() >= vip) return true;
  Game->rcgCom->showRcgTips(stringCfgCom.contentfmt("vip_prvge_get", vip),
                            stringCfgCom.content("vip_prvge_buy2"));
  return false;
}

void ActivityCom::c2sGetReward(int content, Done done) {
  constexpr int kWithoutFund = 21052001;
  // When this or the fund check fails, nothing is sent and done isn't passed on.
  if (!checkVip(content)) return;
  if (ActivityContentConfig.need_fund(content) == 1 && !db_.isFundBought()) {
    return Game->tipError(kWithoutFund);
  }
  // The empty second field is the place where c2sExchangeGift puts its code.
  request(Cmd::act_award, {content, ""}, std::move(done));
}

void ActivityCom::c2sGetSignInReward(int day, Done done) {
  constexpr int kContent = E_ACT_CONTENT::LOGIN_DAY;
  // Here a VIP level that is too low opens the ways to gain it, instead of the tip that checkVip
  // shows.
  if (Game->playerDB->getVip() < ActivityContentConfig.vip(kContent)) {
    Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP});
  } else {
    request(Cmd::act_award, {kContent, "", day}, std::move(done));
  }
}

void ActivityCom::c2sExchangeGift(int content, const std::string& code, Done done) {
  // The code is sent without a check of VIP or fund; the last field, which holds the day for
  // sign-in rewards, is 0.
  request(Cmd::act_award, {content, code, 0}, std::move(done));
}

void ActivityCom::c2sGetFund() {
  if (db_.isOpen(E_ACT_ID::FUND)) request(Cmd::act_fund, {0});
}

void ActivityCom::c2sGetJuData() {
  const ActContent* const held = db_.findOfType(E_ACT_CONTENT_TYPE::CORNUCOPIA);
  // The request needs the id of the player's own item, so without one nothing is asked.
  if (held) request(Cmd::cornucopia, {held->content_id});
}

void ActivityCom::c2sGetMana(int meal, Done done, engine::Callback timeout) {
  // The meal sent here is what markEaten later reads back from the request to mark it as eaten.
  request(Cmd::meal, {E_ACT_CONTENT::MEALS, meal}, std::move(done), std::move(timeout));
}

// --- ways in ---

void ActivityCom::openActById(int activity) {
  // Must come before the look at the type, since lotteries have a view of their own.
  if (ActivityDB::getContentType(activity) == E_ACT_CONTENT_TYPE::LOTTERY) return openLotteryView();
  const std::int64_t type = ActivityConfig.type(activity);
  // Type 1 belongs to the activity view and type 2 to the welfare view; any other type opens
  // nothing.
  if (type == 1) openActView(activity);
  if (type == 2) openWelfareView(activity);
}

// --- what is on ---

std::string ActivityCom::getShowTime(int activity, bool showTime, bool isShort) const {
  constexpr std::int64_t kForever = 300;  // days
  const auto* row = ActivityConfig.find(activity);
  if (!row) return "";
  if (row->time_type == E_TIME_TYPE::EACH_ITEM) {
    const ActContent* const first = findFirst(db_, *row);
    // Such activities have no common period, so the time left of the first item held is shown, or
    // 0 when none is held.
    return TimeEx::Get24FormatStr(first ? first->expire_time - TimeUtil->getCurTimeStamp() : 0);
  }
  const auto period = periodOf(*row);
  // Days counted from the server's opening: from 1 to 301 makes 300 and is shown as lasting
  // forever, while from 1 to 30 gets its dates.
  const bool isEndless =
      row->time_type == E_TIME_TYPE::SERVER_DAYS && row->end_time - row->start_time >= kForever;
  if (!period || isEndless) return stringCfgCom.content("common_forever_open");
  // The end is the first moment outside the period, so one is taken off: an activity that ends at
  // midnight shows the day before.
  return TimeEx::FormatTime1(period->start, showTime, isShort) + "—" +
         TimeEx::FormatTime1(period->end - 1, showTime, isShort);
}

double ActivityCom::getEndTime(int activity) const {
  const auto* row = ActivityConfig.find(activity);
  if (!row) return 0;
  // The expiry of this lottery's own item goes before the period in the table. Without the item,
  // the lottery is treated like the rest.
  if (const ActContent* const lottery = db_.getActContent(E_ACT_CONTENT::TOP_UP_LOTTERY);
      lottery && activity == E_ACT_ID::TOP_UP_LOTTERY) {
    return lottery->expire_time;
  }
  if (const auto period = periodOf(*row)) return period->end;
  const ActContent* const first = findFirst(db_, *row);
  // Left for activities without a period; 0 means that no end is known.
  return first ? first->expire_time : 0;
}

std::vector<int> ActivityCom::listOpen(int type) const {
  std::vector<const ActivityConfigRow*> open;
  for (const ActivityConfigRow& row : ActivityConfig.getRows()) {
    if (row.type == type && row.show == 1 && db_.isOpen(static_cast<int>(row.id))) open.push_back(&row);
  }
  // Rows of equal order stay as the table has them, so the list doesn't jump between calls.
  std::ranges::stable_sort(open, {}, &ActivityConfigRow::order);
  std::vector<int> ids;
  for (const ActivityConfigRow* row : open) ids.push_back(static_cast<int>(row->id));
  return ids;
}

std::optional<int> ActivityCom::getLotteryContenId() const {
  for (const ActivityConfigRow& row : ActivityConfig.getRows()) {
    // The first open lottery in the table wins, whether or not its row is marked to be shown. Its
    // row must name at least one content, as front() needs one.
    if (isLottery(row.id) && db_.isOpen(static_cast<int>(row.id)))
      return static_cast<int>(row.content.front());
  }
  return {};
}

std::int64_t ActivityCom::getTotalStep(int content) {
  // The last step stands for the total, so {10, 30, 60} gives 60 and the values must rise.
  const auto& value = ActivityContentConfig.value(content);
  return value.empty() ? 0 : value.back();
}

// --- what waits for the player ---

std::int64_t ActivityCom::countWaiting(const std::vector<int>& activities) const {
  std::int64_t count = 0;
  for (const int activity : activities) count += db_.getUnGotNum(activity);
  return count;
}

std::int64_t ActivityCom::get7CanSubmitNum() const {
  return std::ranges::count(db_.get7DayLst(), ActState::CanSubmit, &ActContent::state);
}

bool ActivityCom::bShowSignInView() const {
  // An empty list has no finished days, so the view is also offered before any of them is known.
  return std::ranges::count(db_.get7DayLst(), ActState::Finish, &ActContent::state) < 7;
}

// --- special offers ---

std::vector<int> ActivityCom::getLvGiftLst() const {
  // The parameter's first entry is the id of the activity that holds the offers.
  const int activity = SystemParamConfig.value(67)[0].toInt<int>();
  if (!db_.isOpen(activity)) return {};
  const double now = TimeUtil->getCurTimeStamp();
  std::vector<int> offers;
  for (const ActContent& offer : db_.getActData(activity)) {
    // Bought offers and those whose time is up are left out; one that expires at this very moment
    // is already gone.
    if (offer.state != ActState::Finish && offer.expire_time > now) offers.push_back(offer.content_id);
  }
  return offers;
}

const ActContent* ActivityCom::getLvGiftData() const {
  const std::vector<int> offers = getLvGiftLst();
  // The item belongs to db_, so the pointer shouldn't be kept across changes there.
  return offers.empty() ? nullptr : db_.getActContent(offers.front());
}

// Builds the list anew, so an offer stops counting as soon as it expires, without waiting for
// update.
bool ActivityCom::hasTehui(int content) const { return std::ranges::count(getLvGiftLst(), content) > 0; }
