/*
 * Shows the basin page and runs one throw at a time. A tap goes through cast(), which checks the
 * throws left, the VIP level and the gold before it sends a request. The reply goes to onAnswer(),
 * which starts the jump, and the end of the jump or a refused reply goes to endCast(). The flag
 * isCasting_ joins them: while it is set, showNext() draws nothing and further taps do nothing, so
 * a throw that has been sent has to end in endCast().
 */
#include <string>

#include "GameClass.h"
#include "config/ActivityConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/scene/Scheduler.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/Cornucopia.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/activity/WinnersList.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

Triple gold(std::int64_t amount) {
  return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, static_cast<double>(amount)};
}

/// The basin into which players throw gold. While it jumps, the page shows what was before.
class CornucopiaPage : public UIer {
 public:
  explicit CornucopiaPage(int activity);

 private:
  void onSecondEvent() override { showActTime(get<Widget>(*root_, "header"), activity_); }
  void showNext();
  void cast();
  void onAnswer(const Value& reply);
  void endCast();

  int activity_;
  bool isCasting_ = false;
  // May be null; both uses test for it, so the page also works without the animation.
  std::shared_ptr<Spine> basin_;
};

CornucopiaPage::CornucopiaPage(int activity) : UIer("CornucopiaPage", Game->actCom), activity_(activity) {
  loadCsb("ui/activity/cornucopia.csb");
  bindWidgetList(*root_, {{"panBasin/btn", {this, [this] { cast(); }}}});
  showActHeader(get<Widget>(*root_, "header"), activity);
  basin_ = Spine::create("act_jubao", {.ani = "animation"});
  if (basin_) get<Widget>(*root_, "panBasin/panAnim").addChild(basin_);
  // Kept apart from showNext() and not held back by isCasting_, so the log can be redrawn while
  // the basin still jumps.
  const auto showLog = [this] {
    constexpr int kSentence = 87;
    showWinners(get<Widget>(*root_, "panLog"), get<Widget>(*root_, "item"), Game->actCom->getDB().getJuLog(),
                kSentence);
  };
  redrawOn({
      {{Cmd::cornucopia, GlobalEvent::ON_CURRENCY_CHANGE, GlobalEvent::ON_ROLE_VIP_UPGRADE},
       [this] { showNext(); }},
      {{Cmd::cornucopia, Cmd::cornucopia_log}, showLog},
  });
  scheduleUpdate();
}

void CornucopiaPage::showNext() {
  // The new count and the changed gold can arrive before the jump ends and would give the result
  // away. The skipped redraw isn't lost, as endCast() draws again.
  if (isCasting_) return;
  const std::int64_t left = Game->actCom->getDB().getRemainTimes();
  const auto next = cornucopia::nextCast(activity_, left);
  Widget& basin = get<Widget>(*root_, "panBasin");
  // The VIP text is emptied when the next throw asks for no level, so that the demand of an
  // earlier throw doesn't stay.
  write(basin, {{"txtLeft", stringCfgCom.contentfmt("act_cast_left", left)},
                {"txtVip", next && next->vip > 0 ? stringCfgCom.contentfmt("act_cast_vip", next->vip) : ""}});
  addToolAttr(get<Widget>(basin, "panCost"), gold(Game->currencyDB->getGoldAndDiamond()));
  Widget& price = get<Widget>(basin, "btn/panPrice");
  addToolAttr(price, gold(next ? next->cost : 0));
  // Without a next throw the price above was filled with 0; hiding both parts keeps that from
  // looking like a free throw.
  for (const char* part : {"imgTool", "txtNum"}) get<Widget>(price, part).setVisible(next.has_value());
  if (next) {
    setTextColor(get<engine::Text>(basin, "txtVip"), colorOfEnough(Game->playerDB->getVip() >= next->vip));
  }
}

void CornucopiaPage::cast() {
  if (isCasting_) return;
  const auto next = cornucopia::nextCast(activity_, Game->actCom->getDB().getRemainTimes());
  if (!next) return Game->tipMsg(stringCfgCom.content("act_no_casts"));
  // Comes before the test of the gold, so a player who lacks both is led to VIP experience first.
  if (Game->playerDB->getVip() < next->vip) {
    Game->toolCom->openGainWayUI({E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP_EXP});
    return;
  }
  if (Game->currencyDB->getGoldAndDiamond() < next->cost) return Game->rcgCom->showRcgTips();
  // The flag and the button are set before the request goes out, so a second tap can't send
  // another.
  isCasting_ = true;
  changeEnabled(get<Widget>(*root_, "panBasin/btn"), false);
  Game->actCom->c2sCasting(static_cast<int>(ActivityConfig.content(activity_).front()),
                           {this, [this](const Value& reply) { onAnswer(reply); }},
                           {this, [this] { endCast(); }});
}

/// What it has brought shows when the basin has come to rest, also to who has turned to another page.
void CornucopiaPage::onAnswer(const Value& reply) {
  constexpr double kJump = 1.3;
  if (isRefused(reply)) return endCast();
  if (basin_) basin_->changeAnimation("tiao", false, "animation");
  // Copies the two numbers, as the reply is only a reference and the text opens 1.3 seconds later.
  // It captures nothing of the page.
  const auto show = [amount = reply["roll_num"].toInt(), factor = reply["got_multi"].toInt()] {
    Game->actCom->openRewardText(amount, factor);
  };
  engine::scheduler().after(kJump, {Game->actCom, show});
  // Waits as long as the reward text does, but is bound to the page, since endCast() touches its
  // widgets.
  doSthDelay({this, [this] { endCast(); }}, kJump);
}

void CornucopiaPage::endCast() {
  // Has to be cleared before showNext(), which would otherwise return without drawing.
  isCasting_ = false;
  changeEnabled(get<Widget>(*root_, "panBasin/btn"), true);
  showNext();
}

}  // namespace

void activity_pages::openCornucopia(engine::Node& place, int activity) {
  std::make_shared<CornucopiaPage>(activity)->addToPage(place);
}
