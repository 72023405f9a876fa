/*
 * Fills one pool's entry in the recruitment hall. showPoolEntry sets what closed and open pools
 * share, then shows either the reason for the lock or the draw buttons, limits and month card. It
 * ends by calling showPoolTimes, which can also be called alone to refresh the countdowns without
 * rebuilding the rest. Taps on a draw button go to the caller through the ask handler.
 */
#include "ui/wards/PoolEntry.h"

#include <algorithm>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "lib/TimeEx.h"
#include "types/SystemFuncType.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/ItemCell.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/wards/TavernCom.h"
#include "ui/wards/TavernDB.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

constexpr int kFiveAtOnce = E_SYSTEM_TYPE::SPECIAL_TEN_DIVT;  // the system's id as well

void bindHelp(Widget& widget, const std::string& key) {
  // The text is looked up at the tap, not now; the key is copied because the caller may pass a
  // temporary string.
  bindClickFunc(widget, {&widget, [key] { common_util::openComContentUI(stringCfgCom.content(key)); }});
}

void showMonthCard(Widget& shown, bool hasEffect) {
  const bool isActive = Game->rcgCom->isBoughtMonthCard();
  auto& badge = get<Widget>(shown, "panVip");
  badge.setVisible(hasEffect);
  // The discount needs both: a pool that the card affects and a card that has been bought. Without
  // the card the badge still shows, but dark.
  get<Widget>(shown, "panDiscount").setVisible(hasEffect && isActive);
  if (!hasEffect) return;
  // An entry can be filled again, and without this each time would put another card on top of the
  // last.
  badge.removeAllChildren();
  const auto card = Actor::create("month_card", {.ani = isActive ? "bright" : "dark", .scale = 0.6F});
  badge.addChild(card);
  card->alignCenter();
  bindHelp(badge, "month_card_desc1");
}

void showDrawButton(Widget& shown, const char* name, int pool, int count, const AskForDraw& ask) {
  auto& button = get<Widget>(shown, name);
  // Asked for this very count, so the price of several draws needn't be a multiple of the price of
  // one.
  const Triple cost = Game->tavernDB->getLotteryDrawCost(pool, count);
  initTinyIconAndTips(get<ImageView>(button, "panCost/imgIcon"), cost);
  get<Text>(button, "panCost/labNum").setString(common_util::unitConvert(cost.amount));
  get<Widget>(button, "imgRed").setVisible(Game->tavernDB->getLotteryDrawRedByTimes(pool, count) > 0);
  button.setExData(guideKey, pool);
  // The handler is copied since the parameter is gone by the time of a tap; the button goes along
  // so that the caller knows which one was used.
  bindClickFunc(button, {&button, [ask, &button, pool, count] { ask(pool, count, button); }});
}

void showLeftCount(Widget& shown, int pool) {
  const int limit = TavernDB::getOneDrawLimitCount(pool);
  // Held at 0 should the count exceed the limit: with a limit of 10, 3 draws leave 7 and 12 leave
  // 0.
  const int left = std::max(limit - Game->tavernDB->getLdGoldDrawCount(pool), 0);
  // A limit of kUnlimited or more means there is nothing to count down, so the text set below
  // stays hidden.
  get<Widget>(shown, "panLeftCount").setVisible(limit < TavernDB::kUnlimited);
  get<Text>(shown, "panLeftCount/labLeftCount")
      .setString(stringCfgCom.contentfmt("tavern_tips_6", left, limit));
}

}  // namespace

void showPoolEntry(Widget& entry, const TavernPool& pool, const AskForDraw& ask) {
  entry.setTag(pool.id);
  entry.setExData(guideKey, pool.id);
  get<ImageView>(entry, "imgBk").loadTexture(pool.bg);
  get<ImageView>(entry, "panName/imgName").loadTexture(pool.name);
  bindHelp(get<Widget>(entry, "btnShow"), engine::formatText("tavern_pool_tips%d", pool.id));
  // Only the id is captured, because the pool is a reference that need not outlive this call.
  bindClickFunc(get<Widget>(entry, "btnPreview"),
                {&entry, [id = pool.id] { Game->tavernCom->openLuckPreviewUI(id); }});

  auto& shown = get<Widget>(entry, "panShow");
  shown.setVisible(pool.is_open);
  get<Widget>(entry, "panLock").setVisible(!pool.is_open);
  // A closed pool ends here: its buttons and times aren't filled, which is fine while panShow is
  // hidden. Of several conditions only the first is named, and without one the reason is blank.
  if (!pool.is_open) {
    const std::string reason =
        pool.condition.empty() ? "" : Game->gameSystemCom->getConditionStr(pool.condition.front());
    return get<Text>(entry, "panLock/panReason/labLock").setString(reason);
  }
  showDrawButton(shown, "btnBuyOne", pool.id, TavernCom::ONE, ask);
  showDrawButton(shown, "btnBuyTen", pool.id, TavernCom::TEM, ask);
  // The larger draw needs its system to be open as well as the pool; the single draw has no such
  // condition.
  changeEnabled(get<Widget>(shown, "btnBuyTen"), Game->gameSystemCom->checkSystemOpenBySysId(kFiveAtOnce));
  showLeftCount(shown, pool.id);
  showMonthCard(shown, pool.month_card_effect);
  showPoolTimes(entry, pool.id);
}

void showPoolTimes(Widget& entry, int pool) {
  auto& shown = get<Widget>(entry, "panShow");
  const double left = Game->tavernDB->getRefreshTime(pool);
  // Once the wait is over the single draw is free, so its label takes the place of price and
  // countdown. With 30 left the price and the time show; at 0 or below only the free label does.
  const bool isFree = left <= 0;
  get<Widget>(shown, "btnBuyOne/labFree").setVisible(isFree);
  get<Widget>(shown, "btnBuyOne/labBuy").setVisible(!isFree);
  get<Widget>(shown, "btnBuyOne/panCost").setVisible(!isFree);
  auto& time = get<Text>(shown, "labTime");
  time.setVisible(!isFree);
  time.setString(stringCfgCom.contentfmt("wards_tips_8", TimeEx::Get24FormatStr(left)));

  // Counts down separately from the free draw; a pool without time left on an activity hides the
  // line.
  const double activity = TavernDB::getActLeftTime(pool);
  get<Widget>(shown, "actTime").setVisible(activity > 0);
  get<Text>(shown, "actTime/labActTime")
      .setString(stringCfgCom.contentfmt("act_left_time", TimeEx::getDayFormat(activity)));
}
