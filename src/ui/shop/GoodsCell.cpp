/*
 * Fills shop cells for two sorts of goods: `decorateShopItem` for those of the config table,
 * `showRandomGoods` for those of a random shop. Both draw the item, its price and a flag, then
 * bind the buy button to `shopCom`, which handles the purchase. Conditions, limits, sale time and
 * the month card mark belong to the first sort; the second tells instead how many of a card or
 * chip the player has and needs. The cells must contain the widgets looked up by name, except for
 * `panVip`.
 */
#include "ui/shop/GoodsCell.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "rules/ShopLimit.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "types/Tools.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/shop/BuyRules.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Widget;

namespace {

void showPrice(Widget& cell, const Triple& price) {
  initTinyIconAndTips(get<engine::ImageView>(cell, "imgRes"), price);
  write(cell, {{"labPrice", common_util::unitConvert(static_cast<std::int64_t>(price.amount))}});
}

std::string getPurchaseLimitationStr(std::int64_t limit) {
  switch (limit) {
    case E_SHOP_LIMIT_TYPE::PERSONAL_DAILY:
      return "每日限购";
    case E_SHOP_LIMIT_TYPE::PERSONAL_FOREVER:
      return "限购";
    case E_SHOP_LIMIT_TYPE::SERVER_DAILY:
      return "全服每日限购";
    case E_SHOP_LIMIT_TYPE::SERVER_FOREVER:
      return "全服限购";
    default:
      return "";
  }
}

/// The limit, or in its place what the player lacks.
void dealWithCondition(Widget& cell, const ShopGoodsData& goods) {
  const BuyCheck check = checkShopCanBuy(goods);
  // Never below zero: 12 bought of 10 shows as 0/10.
  const std::int64_t left = std::max<std::int64_t>(goods.max_value - goods.cur_value, 0);
  // The two labels exclude each other: an unmet condition hides the limit, and goods with
  // `reset_type` 0 have no limit to show.
  const bool showsLimit = check.passes && goods.row->reset_type != 0;
  get<Widget>(cell, "labTips").setVisible(showsLimit);
  get<Widget>(cell, "labCondition").setVisible(!check.passes);
  write(cell, {{"labTips", engine::formatText("%s %d/%d", getPurchaseLimitationStr(goods.row->reset_type),
                                              left, goods.max_value)},
               {"labCondition", check.condition}});
  changeColor(get<engine::Text>(cell, "labTips"), colorOfEnough(left > 0));
}

/// What recommends the goods, a `recommend_type`: their price, when it is worth a word, or what they are.
void dealWithFlag(Widget& cell, std::int64_t reason, std::optional<double> discount = {}) {
  constexpr int kByPrice = 1;
  constexpr double kWorthIt = 0.9;
  // Reason 1 counts as a price reason only if a discount is known. Without one it falls back to
  // the fixed text `shop_flag_1`, as for random goods.
  const bool isCheaper = reason == kByPrice && discount;
  Widget& flag = get<Widget>(cell, "imgFlagDisCount");
  // A discount of 0.85 is below 0.9 and shows as round(85) / 10 = 8.5; one of 0.95 hides the flag.
  // Other reasons show whenever they are above 0.
  flag.setVisible(isCheaper ? *discount < kWorthIt : reason > 0);
  write(flag,
        {{"txt", isCheaper ? stringCfgCom.contentfmt("shop_discount_str", std::round(*discount * 100) / 10)
                           : stringCfgCom.content("shop_flag_" + std::to_string(reason))}});
}

/// The last sentence of a description says what a thing is good for; those before it tell a tale.
std::string purposeOf(const Triple& thing) {
  constexpr std::string_view kStop = "。";
  const std::string description = Game->attrCom->getAttrData(thing).desc;
  // Guards the subtraction below: with sizes unsigned, a text no longer than one stop would wrap
  // round to a huge position.
  if (description.size() <= kStop.size()) return description;
  // The search starts before the closing stop, which would otherwise be found itself and leave
  // nothing. For "A。B。", 8 bytes in UTF-8, it starts at 4, finds the stop at 1 and returns "B。". A
  // single sentence has no earlier stop and is returned whole.
  const std::size_t stop = description.rfind(kStop, description.size() - kStop.size() - 1);
  return stop == std::string::npos ? description : description.substr(stop + kStop.size());
}

/// A month card brings more of some goods: their mark is bright while he has one.
void showCardMark(Widget& cell, const ShopGoodsData& goods) {
  auto* const mark = engine::find<Widget>(cell, "panVip");
  // Not every cell layout has this mark, so it is looked up with `find` and may be absent.
  if (!mark) return;
  mark->setVisible(goods.row->mark == 1);
  setGray(*mark, !Game->rcgCom->isBoughtMonthCard());
  const auto explain = [] { common_util::openComContentUI(stringCfgCom.content("month_card_desc3")); };
  bindClickFunc(*mark, {Game, explain});
}

/// What the next gradation of a companion takes of its cards.
std::string tellCards(int item, const AttendantData& companion) {
  const std::vector<Triple> needs = getBreachComsume(companion.tid, companion.breach);
  // No needs means there is no further step for this companion.
  if (needs.empty()) return stringCfgCom.content("random_shop_full_breach");
  double cards = 0;
  for (const Triple& need : needs) {
    // The step may take other things too; only tools with this very id count. If it takes none of
    // these cards, the sum stays 0 and the text is empty.
    if (need.type == E_ROLE_ATTR_TYPE::TOOL && need.id == item) cards += need.amount;
  }
  return cards > 0 ? stringCfgCom.contentfmt("random_shop_needs", Game->toolDB->getToolNum(item), cards) : "";
}

/// Of cards and chips, how many the player has and needs.
std::string tellNeed(int item) {
  const int companion = ToolDB::getItemToAttendantId(item);
  const bool isChip = ToolDB::checkIsTalismanChip(item) || ToolDB::getChipToAttendantId(item) > 0;
  // Comes first, so a chip of a companion the player lacks gets this text too. It also ensures
  // that the companion's data, dereferenced at the end, belongs to one he has.
  if (companion > 0 && !Game->attendantDB->isHaveAttendant(companion)) {
    return stringCfgCom.content("random_shop_have_no_att");
  }
  if (isChip) {
    return stringCfgCom.contentfmt("random_shop_needs", Game->toolDB->getToolNum(item),
                                   ToolDB::getComposeCost(item));
  }
  // What is neither chip nor card has no companion and gets an empty text.
  return companion > 0 ? tellCards(item, *Game->attendantDB->getAttendantDataByTid(companion)) : "";
}

}  // namespace

// Needs a `goods.row`, which is read throughout. `SevenDayUI` uses this for its panel too and then
// adds labels of its own.
void decorateShopItem(Widget& cell, const ShopGoodsData& goods) {
  const Triple thing = goods.getThing();
  addToolAttr(get<Widget>(cell, "panTool"), thing);
  write(cell, {{"labName", Game->attrCom->getName(thing)}, {"labDes", purposeOf(thing)}});
  if (!goods.discount_price.empty()) showPrice(cell, goods.discount_price.front());
  dealWithCondition(cell, goods);
  dealWithFlag(cell, goods.row->recommend_type, goods.getDiscount());
  showCardMark(cell, goods);
  showSaleTime(cell, goods);
  Widget& buy = get<Widget>(cell, "btnBuy");
  buy.setExData(guideKey, goods.row->id);
  // Only a closed shop disables the button. With an unmet condition it can still be tapped, and
  // `onBtnBuyClicked` gets the tap.
  changeEnabled(buy, Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::SHOP));
  // The callback keeps just the id, since `goods` is a reference that may be gone by the time of
  // the tap.
  bindClickFunc(
      buy, {Game->shopCom, [id = static_cast<int>(goods.row->id)] { Game->shopCom->onBtnBuyClicked(id); }});
}

void showSaleTime(Widget& cell, const ShopGoodsData& goods) {
  // The text is worked out even for goods without an end. With `end_time` 0 the difference is
  // negative, but the label is then hidden.
  const std::string left = TimeEx::countDownString(goods.end_time - TimeUtil->getCurTimeStamp(),
                                                   TimeEx::CountDown::HoursMinutesSeconds);
  get<Widget>(cell, "labTime").setVisible(goods.end_time > 0);
  write(cell, {{"labTime", stringCfgCom.contentfmt("shop_cd_time", left)}});
}

void showRandomGoods(Widget& cell, const RandomShopGoodsData& goods, int kind) {
  addToolAttr(get<Widget>(cell, "panTool"), tools(goods.tool_tid, goods.count));
  write(cell, {{"labName", ToolDB::getToolName(goods.tool_tid)}, {"labHave", tellNeed(goods.tool_tid)}});
  const Triple price = goods.price.empty() ? Triple() : goods.price.front();
  showPrice(cell, price);
  dealWithFlag(cell, goods.recommend_type);
  Widget& buy = get<Widget>(cell, "btnBuy");
  // Button and `imgbuy` take turns: exactly one of them is visible.
  buy.setVisible(goods.isOnSale);
  get<Widget>(cell, "imgbuy").setVisible(!goods.isOnSale);
  // Goods, kind and price are copied, as the callback runs long after this call has returned. The
  // price asked for is thus the one the cell showed when it was filled.
  const auto ask = [goods, kind, price] {
    Game->shopCom->askToBuy(
        Game->shopCom, [price] { return price; },
        [goods, kind] { Game->shopCom->reqToBuyRandomShopItem(goods, kind); });
  };
  bindClickFunc(buy, {Game->shopCom, ask});
}
