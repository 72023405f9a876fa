/*
 * Draws one limited-time offer sold for real money and sends the player on to pay for it or to
 * claim it. The screen keeps just the item id and looks the offer up afresh through findOffer when
 * it redraws, on the second tick and on a click, so the activity store stays the one source of its
 * state. show() closes the screen once the offer or its config row cannot be found. The opener
 * makes the same lookup first, so a finished offer gets no screen.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/Products.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// A gift that is sold for real money, for a while. Without an item it shows the first offer that is left.
class RmbRcg : public UIer {
 public:
  explicit RmbRcg(int item) : UIer("RmbRcg", Game->actCom), item_(item) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/recharge/RmbRcg.csb");
    bindWidgetList(*root_, {{"panMain/btnRcg", {this, [this] { buyOrClaim(); }}}});
    // The offer may finish while the screen is open, so these commands run the whole of show(),
    // which can also close it.
    redrawOn({{{Cmd::act_list, Cmd::act_update, Cmd::act_award}, [this] { show(); }}});
    scheduleUpdate();
  }

  /// Null when it has been taken.
  static const ActContent* findOffer(int item) {
    // With item 0 the store picks the gift on each call, so a screen opened that way may move on
    // to another gift.
    const ActContent* const offer =
        item == 0 ? Game->actCom->getLvGiftData() : Game->actCom->getDB().getActContent(item);
    return offer && offer->state != ActState::Finish ? offer : nullptr;
  }

 private:
  void onSecondEvent() override { showTime(); }

  void show() {
    const ActContent* const offer = findOffer(item_);
    const auto* const row = offer ? ActivityContentConfig.find(offer->content_id) : nullptr;
    if (!row) return destroy();
    const Product* const product = findProduct(static_cast<int>(row->recharge_id));
    // Clamped at 0: a limit of 3 with progress 1 shows 2/3, and progress 4 shows 0/3.
    const std::int64_t left = std::max<std::int64_t>(row->buy_limit - offer->progress, 0);
    write(*root_, {{"panMain/txtName", row->desc},
                   {"panMain/txtOriCost", engine::formatText("原价￥%d", row->price)},
                   {"panMain/txtCost", engine::formatText("现价￥%d", product ? product->rmb : 0)},
                   {"panMain/txtTimes", engine::formatText("%s/%s", left, row->buy_limit)}});
    get<Widget>(*root_, "panMain/txtOriCost").refreshLayout();  // the stroke is as long as the text
    changeColor(get<Text>(*root_, "panMain/txtTimes"), colorOfEnough(left > 0));
    showRewards(get<engine::ListView>(*root_, "panMain/lv"), get<Widget>(*root_, "item"), row->award);
    // The caption follows the same state that buyOrClaim() tests, so the two have to change
    // together.
    const bool isPaid = offer->state == ActState::CanSubmit;
    setTitleString(get<Widget>(*root_, "panMain/btnRcg"),
                   stringCfgCom.content(isPaid ? "task_get_reward" : "vip_gift_buy"));
    showTime();
  }

  void showTime() {
    const ActContent* const offer = findOffer(item_);
    // The tick does not close the screen; without an offer it counts as no time left.
    const double left = offer ? offer->expire_time - TimeUtil->getCurTimeStamp() : 0;
    write(*root_,
          {{"panMain/txtRemainTime", "倒计时:" + TimeEx::Get24FormatStr(left, "%02d时%02d分%02d秒")}});
  }

  void buyOrClaim() {
    const ActContent* const offer = findOffer(item_);
    if (!offer) return;
    if (offer->state == ActState::CanSubmit) return Game->actCom->c2sGetReward(offer->content_id);
    // Got is here the state of a gift still to be paid for. Other unfinished states ignore the
    // click.
    if (offer->state != ActState::Got) return;
    Game->rcgCom->reqRcg(static_cast<int>(ActivityContentConfig.recharge_id(offer->content_id)), true);
  }

  int item_;
};

}  // namespace

static const ScreenEntry rmbRcgEntry("ui.recharge.RmbRcg", "RmbRcg", [] { Game->actCom->openRmbRcgView(); });

void ActivityCom::openRmbRcgView(int content) {
  if (RmbRcg::findOffer(content)) std::make_shared<RmbRcg>(content)->addToScene();
}
