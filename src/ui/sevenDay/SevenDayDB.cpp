/*
 * Keeps the player's points and taken awards, and works out from them and the config tables what
 * is open and what waits for him. The server's day is not kept here: `onProtocol` hands it to
 * `shopDB`, and the day and round questions read it from there, which is why they can be static.
 * The checks build on each other, from a single award or shop item up to a day and then the whole
 * event.
 */
#include "ui/sevenDay/SevenDayDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ActivitySevenAwardConfig.h"
#include "config/ActivitySevenConfig.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/ActivityCom.h"
#include "ui/shop/ShopDB.h"

using engine::Value;

void SevenDayDB::onProtocol(int command, const Value& data) {
  if (command != Cmd::seven_days) return;
  Game->shopDB->setOpenDate(data["open_date"].toInt<int>(1));
  seven_day_point_ = data["point"].toInt();
  // The message carries the full list, so the old one goes first; otherwise awards taken in an
  // earlier round would remain. `shop_red_check_` is left as it is.
  seven_day_got_list_.clear();
  for (const Value& award : data["got_list"].items()) seven_day_got_list_.insert(award.toInt<int>());
}

// --- days ---

int SevenDayDB::getOpenDay() {
  // The last listed id counts as the last day: with 14 there, a server open for 20 days gives 14.
  // An empty table gives 1.
  const auto last = ActivitySevenConfig.getIds().empty() ? 1 : ActivitySevenConfig.getIds().back();
  return std::min(Game->shopDB->getOpenDate(), static_cast<int>(last));
}

bool SevenDayDB::checkDayOpen(int day) { return day <= Game->shopDB->getOpenDate(); }

std::optional<std::int64_t> SevenDayDB::getActFlag() {
  const auto* today = ActivitySevenConfig.find(Game->shopDB->getOpenDate());
  return today ? std::optional(today->act_flag) : std::nullopt;
}

namespace {

/// The rows of the present round.
template <class Table>
std::vector<int> idsOfRound(const Table& table) {
  std::vector<int> ids;
  const auto round = SevenDayDB::getActFlag();
  for (const auto& row : table.getRows()) {
    // Without a present round the optional is empty and equals no flag, so the list comes out
    // empty.
    if (row.act_flag == round) ids.push_back(static_cast<int>(row.id));
  }
  return ids;
}

}  // namespace

std::vector<int> SevenDayDB::getActIds() { return idsOfRound(ActivitySevenConfig); }

// --- points, and the awards for them ---

std::vector<int> SevenDayDB::getActAwardIds() { return idsOfRound(ActivitySevenAwardConfig); }

std::int64_t SevenDayDB::getMaxPoint() {
  // Starting at 0 gives a round without awards a maximum of 0, which callers must mind before
  // dividing.
  std::int64_t most = 0;
  for (const int award : getActAwardIds()) most = std::max(most, ActivitySevenAwardConfig.score(award));
  return most;
}

bool SevenDayDB::getSevenDayPointRed() const {
  return std::ranges::any_of(getActAwardIds(), [this](int award) {
    return ActivitySevenAwardConfig.score(award) <= seven_day_point_ && !checkSevenDayAwardIsGot(award);
  });
}

// --- what waits for the player ---

bool SevenDayDB::checkActCanGetAward(int day, int activity) {
  return checkDayOpen(day) && Game->actCom->getDB().checkActiveContenCanSubmit(activity);
}

bool SevenDayDB::checkShopCanBuy(int day) const {
  // One look at the goods of one day silences this for every day, until `clear`.
  if (shop_red_check_ || !checkDayOpen(day)) return false;
  const ShopGoodsData goods =
      Game->shopDB->getShopItemDataById(static_cast<int>(ActivitySevenConfig.shop_id(day)));
  return goods.cur_value < goods.max_value;
}

/// An award for points concerns all days.
bool SevenDayDB::getDayRedShow(int day) const {
  const auto* row = ActivitySevenConfig.find(day);
  // The row is tested first, as the later operands read its activities. Waiting points light each
  // open day, not just the present one.
  return row && checkDayOpen(day) &&
         (checkActCanGetAward(day, static_cast<int>(row->activity_id_1)) ||
          checkActCanGetAward(day, static_cast<int>(row->activity_id_2)) || checkShopCanBuy(day) ||
          getSevenDayPointRed());
}

bool SevenDayDB::checkSevenDayRed() const {
  return std::ranges::any_of(getActIds(), [this](int day) { return getDayRedShow(day); });
}
