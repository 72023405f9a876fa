/*
 * Joins the fixed rows of the shop table with what the server reports, and decides what a page
 * shows and in which order. Messages fill the purchase counts, the random shops and the server's
 * day; goods are then put together on each request from the row, those counts and the player's
 * state, so callers hold a snapshot. Lists and counts for a page build on that same lookup.
 */
#include "ui/shop/ShopDB.h"

#include <algorithm>
#include <tuple>

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/GameSystemCom.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/GoodsCount.h"
#include "rules/OpeningTimes.h"
#include "rules/ShopLimit.h"
#include "rules/ShopPrices.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/league/LeagueDB.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/BuyRules.h"

using engine::Value;

static const GameModule shopDBModule("ui.shop.ShopDB", &GameClass::shopDB);

/// Some goods aren't items: their row names what they are.
Triple ShopGoodsData::getThing() const {
  // Three arguments of a row of type 2 are the type, the id and the amount of the thing. With any
  // other number of them the item of the row is used. The row must not be null.
  constexpr int kOther = 2;
  if (row->shop_type != kOther || row->shop_args.size() != 3) return tools(row->item_id, count);
  return {static_cast<int>(row->shop_args[0]), static_cast<int>(row->shop_args[1]),
          static_cast<double>(row->shop_args[2])};
}

// A price of 80 against a full price of 100 gives 0.8. The answer is 1, no discount, if either
// price is missing or the full one isn't above 0, which also avoids dividing by zero.
double ShopGoodsData::getDiscount() const {
  if (!row || row->price.empty() || discount_price.empty() || row->price.front().amount <= 0) return 1;
  return discount_price.front().amount / row->price.front().amount;
}

void ShopDB::clear() {
  purchases_.clear();
  random_ = {};
  open_date_ = 1;
  is_normal_check_ = false;
}

/// Names only what has changed. Random goods are news once: every visit to a shop asks for them again.
void ShopDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::random_shop) {
    // The mark is only ever set here. A later reply with the same goods doesn't remove it; that
    // takes a call of setCheckRandomRed(false) or clear().
    if (random_.read(data)) setCheckRandomRed(true);
    return;
  }
  if (command != Cmd::shop_goods) return;
  // Entries overwrite the counts of their own goods alone, so goods that a message doesn't name
  // keep theirs.
  for (const Value& entry : data["info"].items()) {
    purchases_[entry["id"].toInt<int>()] = {.own = entry["buy_times"].toInt(),
                                            .ofAll = entry["s_buy_times"].toInt(),
                                            .forPrice = entry["d_buy_times"].toInt()};
  }
  open_date_ = data["open_dates"].toInt<int>();
}

ShopGoodsData ShopDB::getShopItemDataById(int goods) const {
  const auto* row = ShopConfig.find(goods);
  // Callers recognise unknown goods by the null row.
  if (!row) return {.isCanBuy = false};
  const auto found = purchases_.find(goods);
  // Goods the server hasn't named count as never bought.
  const Purchases purchases = found == purchases_.end() ? Purchases() : found->second;
  ShopGoodsData item{
      .row = row,
      .cur_value = isSharedByAll(*row) ? purchases.ofAll : purchases.own,
      .max_value = getLimitMaxValueByVip(goods, Game->playerDB->getVip()),
      .d_buy_times = purchases.forPrice,
      .count = getGoodsCount(*row, Game->playerDB->getCurDHId(), Game->rcgCom->isBoughtMonthCard())};
  // A reset_type of 0 means no limit, whatever the counts say. Otherwise a limit of 3 allows a
  // purchase at 2 and refuses it at 3.
  item.isCanBuy = row->reset_type == 0 || item.cur_value < item.max_value;
  if (!row->discount_price.empty()) {
    item.discount_price = {priceOf(*row, purchases.forPrice)};
  }
  // Without a period both times stay 0, which isOnSale takes as always.
  const auto sale = periodOf(row->type, row->start_time, row->end_time, Game->playerDB->getServerOpenTime());
  if (sale) {
    item.start_time = sale->start;
    item.end_time = sale->end;
  }
  return item;
}

std::int64_t ShopDB::getLimitMaxValueByVip(int goods, std::int64_t vip) {
  const auto* row = ShopConfig.find(goods);
  return row ? limitOf(*row, vip) : 0;
}

// --- what a page shows ---

bool ShopDB::isShow(const ShopGoodsData& goods) const {
  if (!goods.row) return false;
  const ShopConfigRow& row = *goods.row;
  const PlayerDB& player = *Game->playerDB;
  // The 1 added below lets players see goods one league level ahead: at level 2, goods for level 3
  // show, as 2 + 1 >= 3. Without a league, those for level 1 still do.
  const int league = player.isInLeague() ? Game->leagueDB->getCurLeagueLv() : 0;
  const bool isGone = row.clear_by_count == 1 && goods.max_value <= goods.cur_value;
  // The day must be past sale_date: goods with a sale_date of 3 appear on day 4.
  return player.getRoleLevel() >= row.lv && player.getCurDHId() >= row.dh_lv &&
         player.getVip() >= row.show_vip && league + 1 >= row.league_lv && open_date_ > row.sale_date &&
         goods.isOnSale(TimeUtil->getCurTimeStamp()) && !isGone;
}

std::vector<ShopGoodsData> ShopDB::getShopListByPage(int page, std::optional<int> subPage) const {
  struct Entry {
    // The sort key. As false comes before true, goods that pass the buying rules lead, and within
    // each group those not used up come first. The table's order follows, and the id settles ties.
    std::tuple<bool, bool, std::int64_t, std::int64_t> place;
    ShopGoodsData goods;
  };
  std::vector<Entry> entries;
  for (const ShopConfigRow& row : ShopConfig.getRows()) {
    if (row.page != page || (subPage && row.sub_page != *subPage)) continue;
    ShopGoodsData goods = getShopItemDataById(static_cast<int>(row.id));
    if (!isShow(goods)) continue;
    const bool isOpen = checkShopCanBuy(goods).passes;
    entries.push_back({{!isOpen, !goods.isCanBuy, row.order, row.id}, std::move(goods)});
  }
  std::ranges::sort(entries, {}, &Entry::place);
  std::vector<ShopGoodsData> list;
  for (Entry& entry : entries) list.push_back(std::move(entry.goods));
  return list;
}

int ShopDB::getShopCanBuyNumByPage(int page) const {
  const auto goods = getShopListByPage(page);
  return static_cast<int>(
      std::ranges::count_if(goods, [](const ShopGoodsData& each) { return checkShopCanBuy(each).passes; }));
}

// --- news ---

bool ShopDB::getCheckRandomRed() const {
  // The mark is kept while the system is closed, and shows once that opens.
  return is_normal_check_ && Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::RANDOM_SHOP_COMMON);
}

void ShopDB::setCheckRandomRed(bool isRed) {
  is_normal_check_ = isRed;
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "shop");
}
