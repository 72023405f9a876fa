/*
 * Turns the server's replies about activities into the state that the screens read. onProtocol
 * picks the fields by command, and item records go through updateActLst into a map keyed by
 * content id. A change of that map ends in refreshData, which works out the states that hang on
 * the account and drops what is done with. Queries for openness and waiting rewards are computed
 * at the moment of the call, against the current time where time matters. Login days aren't held
 * as items: dayOf builds them from the login count and the string of signs.
 */
#include "ui/activity/ActivityDB.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <tuple>

#include "GameClass.h"
#include "config/ActivityConfig.h"
#include "config/ActivityContentConfig.h"
#include "config/ActivityInvestAwardConfig.h"
#include "config/ActivityLoginConfig.h"
#include "config/SystemParamConfig.h"
#include "data/LoginDB.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Meals.h"
#include "types/GlobalEvent.h"
#include "ui/activity/DailySignCom.h"
#include "util/SdkUtil.h"

using engine::Value;

namespace {

// Leaves `day` at 0; dayOf alone fills it in.
ActContent readContent(const Value& record) {
  return {.id = record["id"].toInt<int>(),
          .content_id = record["content_id"].toInt<int>(),
          .state = record["state"].toEnum(ActState::CanGet, ActState::Finish, ActState::Got),
          .progress = record["progress"].toInt(),
          .expire_time = record["expire_time"].toReal(),
          .accept_time = record["accept_time"].toReal(),
          .left_time = record["left_time"].toInt()};
}

std::set<int> readSet(const Value& list) {
  std::set<int> numbers;
  for (const Value& number : list.items()) numbers.insert(number.toInt<int>());
  return numbers;
}

/// News come before those that are known.
void addLog(ActivityLog& log, const Value& news) {
  // Trimming happens at the end, where the oldest entries stand: 48 known ones and 5 news make 53,
  // and the last 3 go.
  constexpr std::size_t kMost = 50;
  ActivityLog entries;
  // The news keep their own order, so the first of them becomes the first of the whole log.
  for (const Value& entry : news.items()) entries.push_back(richParamsOf(entry["param"]));
  log.insert(log.begin(), std::move_iterator(entries.begin()), std::move_iterator(entries.end()));
  if (log.size() > kMost) log.resize(kMost);
}
void setLog(ActivityLog& log, const Value& entries) {
  log.clear();
  addLog(log, entries);
}

/// What can be taken stands first, what has been taken last.
int rankOf(ActState::Type state) {
  // The place in this array is the rank: CanSubmit 0, Got 1, Finish 2. A state that isn't listed
  // gets 3 and sorts behind them.
  constexpr ActState::Type kOrder[] = {ActState::CanSubmit, ActState::Got, ActState::Finish};
  return static_cast<int>(std::ranges::find(kOrder, state) - std::begin(kOrder));
}
void sortContents(std::vector<ActContent>& contents) {
  // Within a state the configured order decides, then the id. The day must stay in the key: login
  // days share one content id, and without it the unstable sort could mix them up.
  std::ranges::sort(contents, {}, [](const ActContent& content) {
    return std::tuple(rankOf(content.state), ActivityContentConfig.order(content.content_id),
                      content.content_id, content.day);
  });
}

}  // namespace

// Earlier days count too, not just today: on day 3 with awards 1 and 3 taken, day 2 still waits.
// Day 0 skips the loop and gives false; days after the seventh are cut to 7.
bool InvestmentData::isWaiting() const {
  const int last = std::min(day, 7);
  for (int i = 1; i <= last; ++i) {
    if (!got_awards.contains(i)) return true;
  }
  return false;
}

void ActivityDB::onProtocol(int command, const Value& data) {
  switch (command) {
    case Cmd::act_list:
      signs_ = data["sign"].print();
      logins_ = data["login"].toInt<int>();
      return setActLst(data["info"]);
    case Cmd::act_update:
      return updateActLst(data["info"]);
    case Cmd::act_read_list:
      read_ = readSet(data["acts"]);
      return;
    case Cmd::act_fund:
      // From here on it is known whether the fund is bought. Until then canBuyFund and
      // isFundBought both say no.
      isFundBought_ = data["bought"].toInt() == 1;
      fundTotal_ = data["total"].toInt();
      return;
    case Cmd::act_investment:
      return setInvestmentActData(data);
    case Cmd::lottery:
      // This reply replaces the whole log, whereas `lottery_log` below only puts news in front of
      // it.
      setLog(lotteryLog_, data["roll_log"]);
      pool_ = data["pool"].toInt();
      drawsToday_ = data["today_times"].toInt();
      return;
    case Cmd::lottery_draw:
      // The reply carries the day's new total, so it is set and not added up.
      drawsToday_ = data["today_times"].toInt();
      return;
    case Cmd::lottery_log:
      return addLog(lotteryLog_, data["roll_log"]);
    case Cmd::lottery_pool:
      pool_ = data["pool"].toInt();
      return;
    case Cmd::cornucopia:
      setLog(castLog_, data["roll_log"]);
      castsLeft_ = data["left"].toInt();
      return;
    case Cmd::cornucopia_log:
      return addLog(castLog_, data["roll_log"]);
    case Cmd::meals:
      meals_ = readSet(data["got_list"]);
      specialMeal_ = data["spec_pos"].toInt<int>();
      return;
    default:
      return;
  }
}

// --- items ---

void ActivityDB::setActLst(const Value& records) {
  // updateActLst only adds and overwrites, so items missing from a full list would stay without
  // this.
  contents_.clear();
  updateActLst(records);
}

void ActivityDB::updateActLst(const Value& records) {
  for (const Value& record : records.items()) {
    const ActContent content = readContent(record);
    // A record replaces the whole item of the same content id; items that the update doesn't name
    // stay as they are.
    contents_[content.content_id] = content;
  }
  // Must follow every batch, since the fresh records have overwritten the states worked out from
  // the account.
  refreshData();
}

// Works in two passes: the first sets the states, the second removes by them. Swapping them would
// judge items by outdated states.
void ActivityDB::refreshData() {
  const double now = TimeUtil->getCurTimeStamp();
  for (auto& [id, content] : contents_) {
    const bool isTaken = content.state == ActState::Finish;
    // Until it is finished, this item and the phone item below go by what the client knows of the
    // account, whatever state the server sent. That is why a change of the account needs a new
    // call.
    if (content.content_id == E_ACT_CONTENT::AGE && !isTaken) {
      content.state = sdk_util::getUseAge() > 0 ? ActState::CanSubmit : ActState::Got;
    } else if (content.content_id == E_ACT_CONTENT::PHONE && !isTaken) {
      content.state = Game->loginDB->getIsPhoneBind() ? ActState::CanSubmit : ActState::Got;
    } else if (ActivityContentConfig.type(content.content_id) == E_ACT_CONTENT_TYPE::PAID_GIFT) {
      const std::int64_t limit = ActivityContentConfig.buy_limit(content.content_id);
      // A gift bought as often as allowed counts as finished: with a limit of 3, progress 3 turns
      // Got into Finish, and progress 2 turns Finish back into Got. A limit of 0 never finishes it
      // here.
      if (content.state == ActState::Got && limit != 0 && content.progress == limit) {
        content.state = ActState::Finish;
      } else if (isTaken && content.progress < limit) {
        content.state = ActState::Got;
      }
    }
  }
  std::erase_if(contents_, [now](const auto& entry) {
    const ActContent& content = entry.second;
    // Read anew, because the loop above may have just changed the state.
    const bool isTaken = content.state == ActState::Finish;
    if (content.id == E_ACT_ID::LV_GIFTS) return isTaken || content.expire_time < now;
    // Other finished items stay in the map, and getActData lists them last.
    return isTaken &&
           (content.content_id == E_ACT_CONTENT::AGE || content.content_id == E_ACT_CONTENT::PHONE);
  });
}

// The pointer leads into `contents_`, so don't keep it across a reply or a refreshData, which may
// erase the item.
const ActContent* ActivityDB::getActContent(int content) const {
  const auto found = contents_.find(content);
  return found == contents_.end() ? nullptr : &found->second;
}

// The map is ordered by content id, so among several of the type the lowest id wins.
const ActContent* ActivityDB::findOfType(int type) const {
  for (const auto& [id, content] : contents_) {
    if (ActivityContentConfig.type(id) == type) return &content;
  }
  return nullptr;
}

// Returns copies, which stay valid when the map changes. Configured items that the player doesn't
// hold are left out, and an unknown activity gives an empty list.
std::vector<ActContent> ActivityDB::getActData(int activity) const {
  std::vector<ActContent> contents;
  if (activity == E_ACT_ID::LOGIN_DAYS) {
    const int days = static_cast<int>(ActivityLoginConfig.getRows().size());
    for (int day = 1; day <= days; ++day) contents.push_back(dayOf(day));
  } else if (const auto* row = ActivityConfig.find(activity)) {
    for (const std::int64_t id : row->content) {
      if (const ActContent* const held = getActContent(static_cast<int>(id))) contents.push_back(*held);
    }
  }
  sortContents(contents);
  return contents;
}

bool ActivityDB::checkActiveContenCanSubmit(int activity) const {
  // Goes by the state alone: unlike getUnGotNum, it also counts the gift code and items that need
  // the fund.
  return std::ranges::count(getActData(activity), ActState::CanSubmit, &ActContent::state) > 0;
}

int ActivityDB::getContentType(int activity) {
  // Reads the configuration only, so the answer doesn't depend on whether the player holds the
  // item.
  const auto* row = ActivityConfig.find(activity);
  return row && !row->content.empty() ? static_cast<int>(ActivityContentConfig.type(row->content.front()))
                                      : -1;
}

// --- whether something is open ---

bool ActivityDB::isOpen(int activity) const {
  // During verification the listed activities count as closed, even with live items.
  if (Game->loginDB->isVerifying()) {
    const Value& hidden = SystemParamConfig.value(134);
    if (std::ranges::count(hidden.items(), Value(activity)) > 0) return false;
  }
  const auto* row = ActivityConfig.find(activity);
  // One live item is enough to keep the whole activity open.
  return row && std::ranges::any_of(row->content, [this](std::int64_t content) {
           return isContentOpen(static_cast<int>(content));
         });
}

bool ActivityDB::isContentOpen(int content) const {
  const ActContent* const held = getActContent(content);
  // An item past its time may still be in the map, so holding it isn't enough.
  return held && held->isAlive(TimeUtil->getCurTimeStamp());
}

// --- what waits for the player ---

std::int64_t ActivityDB::getUnGotNum(int activity) const {
  // Notice and meals have no rewards to count: each gives 0 or 1 and returns before the items are
  // looked at.
  if (activity == E_ACT_ID::NOTICE) return isRead(activity) ? 0 : 1;
  if (activity == E_ACT_ID::MEALS) {
    const int meal = mealServedAt(TimeUtil->getTodaySecond());
    return meal != 0 && !hasGot(meal) ? 1 : 0;
  }
  // A reminder counts as one on top of the rewards: casts left, not yet looked at, and two items
  // to take make 3.
  std::int64_t count = getActCheckRed(activity) ? 1 : 0;
  if (activity == E_ACT_ID::DAILY_SIGN && Game->dailySignCom->checkDailySignRed()) ++count;
  for (const ActContent& content : getActData(activity)) {
    // As long as it is unknown whether the fund is bought, its items count as barred.
    const bool isBarred = ActivityContentConfig.need_fund(content.content_id) == 1 && !isFundBought();
    if (content.state == ActState::CanSubmit && !isBarred && content.content_id != E_ACT_CONTENT::GIFT_CODE)
      ++count;
  }
  return count;
}

void ActivityDB::setActChecked(int activity) {
  // Lasts until clear(). It has to be set before the event goes out, or listeners would still see
  // the reminder.
  checked_.insert(activity);
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "activity");
}

bool ActivityDB::getActCheckRed(int activity) const {
  static constexpr std::array kReminders{E_ACT_ID::NEZHA_IS_COMING, E_ACT_ID::NEZHA_IS_FLYING,
                                         E_ACT_ID::FUND};
  // Goes by the rewards themselves, so setActChecked doesn't silence it.
  if (activity == E_ACT_ID::INVESTMENT) return investment_.isWaiting();
  // Buying the fund ends only the reminder; its rewards still count in getUnGotNum.
  if (activity == E_ACT_ID::FUND && isFundBought()) return false;
  const bool hasCasts = getContentType(activity) == E_ACT_CONTENT_TYPE::CORNUCOPIA && castsLeft_ > 0;
  return (hasCasts || std::ranges::count(kReminders, activity) > 0) && !checked_.contains(activity);
}

// --- login days ---

bool ActivityDB::isSignIn(int day) const {
  const auto place = static_cast<std::size_t>(day);
  // Counts from the end of the string: in "0101" day 1 is the last character and taken, day 2 is
  // not, day 3 is. Days beyond its length count as not taken, and the range is checked before the
  // index is used.
  return day >= 1 && place <= signs_.size() && signs_[signs_.size() - place] == '1';
}

ActContent ActivityDB::dayOf(int day) const {
  // The sign is tested first, so a taken day stays finished. With 3 logins and only day 1 signed,
  // day 1 is Finish, days 2 and 3 are CanSubmit, and day 4 is Got, which here means not reached
  // yet.
  const ActState::Type state = isSignIn(day)   ? ActState::Finish
                               : logins_ < day ? ActState::Got
                                               : ActState::CanSubmit;
  return {.id = E_ACT_ID::LOGIN_DAYS,
          .content_id = E_ACT_CONTENT::LOGIN_DAY,
          .state = state,
          .progress = logins_,
          .day = day};
}

std::vector<ActContent> ActivityDB::get7DayLst() const {
  std::vector<ActContent> days;
  for (int day = 1; day <= 7; ++day) days.push_back(dayOf(day));
  return days;
}

void ActivityDB::setInvestmentActData(const Value& data) {
  // Starts at 1 so that the clamp below has valid bounds even without rows.
  int rounds = 1;
  for (const auto& row : ActivityInvestAwardConfig.getRows()) {
    // The tens of a row's id give its round: 34 / 10 is 3. If that is the highest, a round of 5
    // from the server becomes 3.
    rounds = std::max(rounds, static_cast<int>(row.id / 10));
  }
  investment_ = {.day = data["day"].toInt<int>(),
                 .got_awards = readSet(data["got_awards"]),
                 .round = std::clamp(data["round"].toInt<int>(), 1, rounds)};
}
