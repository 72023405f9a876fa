/*
 * Turns an activity's item into a GoalRow and draws such a row into a cell. goalRowOf() sets what
 * the kinds share, then fill() picks the function that changes what differs for the item's type,
 * and the lock and the end time come last. The order counts, because those functions start from
 * the `foot` that the item's state has given and may replace the title, the award or the claim.
 * showGoalRow() only draws what has been decided.
 */
#include "ui/activity/GoalRow.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/ActivityLoginConfig.h"
#include "config/RechargeConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/LoginDB.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/AccountTasks.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/RewardStrip.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"

using engine::get;
using engine::Widget;
using Foot = GoalRow::Foot;

namespace {

using Config = ActivityContentConfigRow;

std::string text(const char* key) { return stringCfgCom.content(key); }

// Stays at 0 when more has been counted than the limit allows: a limit of 3 with a progress of 4
// leaves 0.
std::int64_t purchasesLeft(const ActContent& item, const Config& config) {
  return std::max<std::int64_t>(config.buy_limit - item.progress, 0);
}

// ActState::Got leads to the Go button and ActState::Finish to the taken mark, so don't go by the
// names of the states.
Foot footOf(const ActContent& item) {
  return item.state == ActState::CanSubmit ? Foot::Claim
         : item.state == ActState::Finish  ? Foot::Taken
         : item.state == ActState::Got     ? Foot::Go
                                           : Foot::Nothing;
}

// --- one function for each kind of item: what differs from a goal ---

void fillGoal(GoalRow& row, const ActContent& item, const Config& config) {
  const std::int64_t total = ActivityCom::getTotalStep(item.content_id);
  // Only the text is capped: 12 steps of 10 are written as 10 and 10, while isReached compares the
  // real count.
  row.progress = stringCfgCom.contentfmt("common_cur_progress", std::min(item.progress, total), total);
  row.isReached = item.progress >= total;
  row.goTitle = config.param.items().empty()
                    ? text("task_goto")
                    : Game->attrCom->getAttrData(triplesOf(config.param).front()).num +
                          Game->attrCom->getName(triplesOf(config.param).front());
  // Holds a reference to the config row, which comes from the table and must outlive the callback.
  row.go = {Game->actCom, [&config] { Game->gameSystemCom->Goto(config.Goto); }};
  // The type is tested because other kinds pass through here too. A top-up, for one, sets its own
  // `go` afterwards and needs its button.
  const bool leadsNowhere = config.type == E_ACT_CONTENT_TYPE::GOAL && config.Goto.empty();
  if (leadsNowhere && row.foot == Foot::Go) row.foot = Foot::Nothing;  // such as days on which he comes
}

void fillDailyGoal(GoalRow& row, const ActContent& item, const Config& config) {
  fillGoal(row, item, config);
  // Adds to the text that fillGoal() has written, so it must come after it.
  row.progress += "  " + stringCfgCom.contentfmt("act_left_today", item.left_time, config.buy_limit);
}

// Title, award and claim go by the number of the day and not by the content id, so those set in
// goalRowOf() are replaced.
void fillLoginDay(GoalRow& row, const ActContent& item, const Config&) {
  row.title = ActivityLoginConfig.desc(item.day);
  row.award = ActivityLoginConfig.award(item.day);
  row.progress =
      stringCfgCom.contentfmt("act_login_x_day_p", std::min<std::int64_t>(item.progress, item.day), item.day);
  row.isReached = item.progress >= item.day;
  if (row.foot == Foot::Go) row.foot = Foot::Nothing;  // only time leads there
  row.claim = {Game->actCom, [day = item.day] { Game->actCom->c2sGetSignInReward(day); }};
}

void fillLink(GoalRow& row, const ActContent& item, const Config& config) {
  fillGoal(row, item, config);
  row.progress = "";
  row.award.clear();  // found where it leads
  const bool isRecruiting =
      item.content_id == E_ACT_CONTENT::LION_RECRUIT || item.content_id == E_ACT_CONTENT::ORACLE_RECRUIT;
  if (isRecruiting) row.goTitle = text("task_goto1");
}

/// How often it can be bought, by the `buy_limit_type` from 1 on.
constexpr const char* kLimits[] = {"person_day",  "person_forever", "server_day",   "server_forever",
                                   "person_week", "server_week",    "person_month", "acti_left_time_tpl"};
// This kind counts by the item's left_time, not by the limit less the progress. It is also the
// last place in kLimits, counted from 1.
constexpr std::int64_t kByTimesLeft = 8;

void fillPaidGift(GoalRow& row, const ActContent& item, const Config& config, GoalPlace place) {
  const std::int64_t left = purchasesLeft(item, config);
  const std::int64_t kind = config.buy_limit_type;
  row.goTitle = engine::formatText("￥%d", RechargeConfig.rmb(config.recharge_id));
  row.discount = config.discount;
  if (kind == 0) {
    // Kind 0 has no limit, so a gift that has been taken gets its buy button back.
    if (row.foot == Foot::Taken) row.foot = Foot::Go;  // as often as he likes
  } else if (kind == kByTimesLeft) {
    row.progress = stringCfgCom.contentfmt(kLimits[kind - 1], item.left_time);
    // A reward that waits to be claimed goes first. Otherwise left_time alone decides, whatever
    // the state has said.
    if (row.foot != Foot::Claim) row.foot = item.left_time > 0 ? Foot::Go : Foot::SoldOut;
  } else {
    // A kind outside 1 to 7 borrows the first text instead of reading past the array. Kind 3 with
    // a limit of 5 and a progress of 2 uses kLimits[2] with 3 left of 5.
    const bool isKnown = kind >= 1 && kind < kByTimesLeft;
    row.progress = stringCfgCom.contentfmt(isKnown ? kLimits[kind - 1] : kLimits[0], left, config.buy_limit);
    row.isReached = item.progress == config.buy_limit;
    if (row.foot == Foot::Taken && place == GoalPlace::Welfare) row.foot = Foot::Nothing;
  }
  // Looks the item up again when tapped, since its progress may have changed after the row was
  // drawn. Kinds 0 and 8 aren't held to the limit here.
  const auto buy = [content = item.content_id, &config, kind] {
    const ActContent* const now = Game->actCom->getDB().getActContent(content);
    const bool isSoldOut = kind != 0 && kind != kByTimesLeft && now && now->progress >= config.buy_limit;
    if (isSoldOut) return Game->tipMsg(text("act_sold_out"));
    Game->rcgCom->reqRcg(static_cast<int>(config.recharge_id), true);
  };
  row.go = {Game->actCom, buy};
}

void fillGift(GoalRow& row, const ActContent& item, const Config& config) {
  constexpr int kFirstPrize = 21401;  // is marked as taken, not as sold out
  const std::vector<Triple> cost = triplesOf(config.param);
  const std::int64_t left = purchasesLeft(item, config);
  row.progress = stringCfgCom.contentfmt("act_times_left", left, config.buy_limit);
  row.isReached = left == 0;
  row.discount = config.discount;
  if (!cost.empty()) row.price = cost.front();
  // Either sign is enough, and with none left even a claim button gives way to the mark.
  if (left == 0 || row.foot == Foot::Taken) {
    row.foot = item.content_id == kFirstPrize ? Foot::Taken : Foot::SoldOut;
  }
  // Copies the id and the cost, as the callback runs after the item and the row may be gone.
  const auto buy = [content = item.content_id, cost] {
    const auto ask = [cost] {
      const AttrData price = Game->attrCom->getAttrData(cost.front());
      return stringCfgCom.contentfmt("act_buy_gift", price.num + price.name);
    };
    // `ask` reads the first cost, so a gift without any gets an empty function for its text.
    Game->actCom->ask(Game->actCom, {.text = cost.empty() ? std::function<std::string()>() : ask,
                                     .cost = [cost] { return cost; },
                                     .send = [content] { Game->actCom->c2sGetReward(content); },
                                     .command = Cmd::act_award,
                                     .silencedAs = "jfrmq"});
  };
  row.go = {Game->actCom, buy};
}

void fillTopUp(GoalRow& row, const ActContent& item, const Config& config) {
  fillGoal(row, item, config);
  // Replaces only the text; isReached stays as fillGoal() has set it, so the colour still follows
  // the steps.
  row.progress = stringCfgCom.contentfmt("act_rewards_left", item.left_time);
  const int product = config.value.empty() ? 0 : static_cast<int>(config.value.front());
  row.go = {Game->actCom, [product] { Game->rcgCom->reqRcg(product, true); }};
}

/// What is done beside the game, each with its button.
void fillAccountTask(GoalRow& row, const ActContent& item, const Config& config) {
  const AccountTask task = accountTaskOf(static_cast<int>(config.type));
  row.goTitle = text(task.title);
  row.go = {Game->actCom, [act = task.act] { act(); }};
  // Also brings the button back for states that footOf() has turned into Nothing.
  if (row.foot != Foot::Claim && item.state != ActState::Finish) row.foot = Foot::Go;
}

void fill(GoalRow& row, const ActContent& item, const Config& config, GoalPlace place) {
  using namespace E_ACT_CONTENT_TYPE;
  // Tells gifts bought through a recharge from those handled as goals. It isn't asked for a GIFT
  // among the activities, which is paid with the cost in its `param`.
  const bool isPaid = config.recharge_id != 0;
  switch (config.type) {
    case LOGIN_DAYS:
      return fillLoginDay(row, item, config);
    case PAID_GIFT:
      return isPaid ? fillPaidGift(row, item, config, place) : fillGoal(row, item, config);
    case GIFT:
      if (place == GoalPlace::Activities) return fillGift(row, item, config);
      return isPaid ? fillPaidGift(row, item, config, place) : fillGoal(row, item, config);
    case DAILY_GOAL:
      return fillDailyGoal(row, item, config);
    case TOP_UP:
      return fillTopUp(row, item, config);
    case AGE:
    case PHONE:
    case COPY:
    case GROUP:
    case SURVEY:
      return fillAccountTask(row, item, config);
    case LINK:
      return fillLink(row, item, config);
    default:
      return fillGoal(row, item, config);
  }
}

}  // namespace

GoalRow goalRowOf(const ActContent& item, GoalPlace place) {
  const auto* config = ActivityContentConfig.find(item.content_id);
  // An id without a config row gives a row with no texts, buttons or marks, so callers needn't
  // test for it.
  if (!config) return {.foot = Foot::Nothing};
  GoalRow row{.title = config->desc,
              .award = ActivityContentConfig.award(item.content_id),
              .foot = footOf(item),
              .claim = {Game->actCom, [content = item.content_id] { Game->actCom->c2sGetReward(content); }}};
  fill(row, item, *config, place);
  if (place == GoalPlace::Activities) {
    row.lock = Game->gameSystemCom->getDissatisfyStr(config->buy_con);
    // A finished item keeps 0, as its end no longer matters to the player.
    if (item.state != ActState::Finish) row.endsAt = item.expire_time;
  }
  return row;
}

void showGoalRow(Widget& cell, const GoalRow& row) {
  bindWidgetList(cell, {{"btnGo", row.go}, {"btnGet", row.claim}});
  // Empty texts are written too, so a cell that is filled again doesn't keep those of its last
  // row. The note gives way to a lock.
  write(cell, {{"txtTitle", row.title},
               {"panPgs/txtPgs", row.progress},
               {"txtLimit", row.lock},
               {"txtNote", row.lock.empty() ? row.note : ""}});
  constexpr engine::Color kUnderWay{0x66, 0x58, 0x4A};
  setTextColor(get<engine::Text>(cell, "panPgs/txtPgs"), row.isReached ? colorOfEnough(true) : kUnderWay);

  showRewardStrip(get<Widget>(cell, "panAward"), row.award);
  // Has to follow showRewardStrip(), as the discount tags sit on the rewards of that strip.
  for (Widget* const reward : engine::family<Widget>(get<Widget>(cell, "panAward"), "item")) {
    Widget& tag = get<Widget>(*reward, "ext");
    tag.setVisible(row.discount > 0);
    write(tag, {{"txt", stringCfgCom.contentfmt("act_discount", row.discount)}});
  }

  Widget& go = get<Widget>(cell, "btnGo");
  go.setVisible(row.foot == Foot::Go);
  // A lock disables the button but leaves it visible, with the reason beside it. The claim button
  // below is treated alike.
  changeEnabled(go, row.lock.empty());
  // A price takes the place of the title on the button.
  setTitleString(go, row.price ? "" : row.goTitle);
  Widget& price = get<Widget>(go, "panCost");
  price.setVisible(row.price.has_value());
  if (row.price) addToolAttr(price, *row.price, ItemTap::nothing);
  Widget& claim = get<Widget>(cell, "btnGet");
  claim.setVisible(row.foot == Foot::Claim);
  changeEnabled(claim, row.lock.empty());
  get<Widget>(cell, "got").setVisible(row.foot == Foot::Taken);
  get<Widget>(cell, "sellOut").setVisible(row.foot == Foot::SoldOut);
  showGoalTime(cell, row.endsAt);
}

void showGoalTime(Widget& cell, double endsAt) {
  // An end of 0 gives a negative rest, which hides the text. An end at 1000 seen at 940 leaves 60
  // seconds.
  const double left = endsAt - TimeUtil->getCurTimeStamp();
  get<Widget>(cell, "txtTime").setVisible(left > 0);
  write(cell, {{"txtTime", stringCfgCom.contentfmt("act_time_left", TimeEx::Get24FormatStr(left))}});
}
