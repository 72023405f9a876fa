/*
 * Shows the fund's rewards in two lists, one for its buyers and one for all players. Choosing a
 * list sets page_ and calls showFund(), and so do the activity commands without changing page_.
 * showFund() walks the rewards once, collects those of the chosen page and counts the claimable
 * ones of both pages for the badges. It then redraws the button, the texts and the list.
 */
#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/RechargeConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;

namespace {

constexpr int kFund = 999;
// The values are also the places in `waiting` in showFund(), which is why that array has three
// entries and leaves the first unused.
enum Page { Own = 1, ForAll = 2 };  // the tags of the choices

bool isOwn(const ActContent& reward) { return ActivityContentConfig.need_fund(reward.content_id) == 1; }

/// The growth fund: the rewards of those who have bought it, and those of all players.
class FundPage : public UIer {
 public:
  explicit FundPage(int activity);

 private:
  void showFund();

  int activity_;
  int page_ = Own;
  RadioDecorator* choices_ = nullptr;
};

FundPage::FundPage(int activity) : UIer("FundPage", Game->actCom), activity_(activity) {
  loadCsb("ui/activity/fund.csb");
  showActHeader(get<Widget>(*root_, "header"), activity);
  bindWidgetList(*root_, {{"btnBuy", {this, [] { Game->rcgCom->reqRcg(kFund, true); }}}});
  const auto choose = [this](CheckBox& choice, bool) {
    page_ = choice.getTag();
    showFund();
  };
  choices_ = &RadioDecorator::decorate(get<Widget>(*root_, "panCb"), {.callback = {this, choose}});
  // page_ still has its starting value here, so the page opens on the buyers' rewards.
  choices_->setRadioSelected(page_, false);
  redrawOn({{{Cmd::act_list, Cmd::act_update, Cmd::act_fund}, [this] { showFund(); }}});
}

void FundPage::showFund() {
  const ActivityDB& fund = Game->actCom->getDB();
  std::vector<ActContent> shown;
  int waiting[] = {0, 0, 0};
  for (const ActContent& reward : fund.getActData(activity_)) {
    const int page = isOwn(reward) ? Own : ForAll;
    if (page == page_) shown.push_back(reward);
    // A buyers' reward can be in CanSubmit before the fund is bought, but can't be claimed then,
    // so it doesn't count. With two such rewards and one for all players, the badges get 0 and 1
    // before the purchase, and 2 and 1 after it.
    const bool isBarred = page == Own && !fund.isFundBought();
    if (reward.state == ActState::CanSubmit && !isBarred) ++waiting[page];
  }
  for (CheckBox* const choice : choices_->getRadioChildren()) {
    // The tag serves as an index, so the choices in the layout must carry the values of Page.
    showBadge(get<Widget>(*choice, "badge"), waiting[choice->getTag()]);
  }

  const bool isBought = fund.isFundBought();
  Widget& buy = get<Widget>(*root_, "btnBuy");
  // Asks canBuyFund() and not just whether it is bought, so the button and the bought mark are
  // decided separately.
  buy.setVisible(fund.canBuyFund());
  setTitleString(buy, stringCfgCom.contentfmt("act_buy_for", RechargeConfig.rmb(kFund)));
  get<Widget>(*root_, "imgBought").setVisible(isBought);
  write(*root_,
        {{"txtBuyers", page_ == ForAll ? stringCfgCom.contentfmt("act_fund_buyers", fund.getFundTotal())
                       : isBought      ? stringCfgCom.content("act_fund_bought")
                                       : stringCfgCom.content("act_fund_tip")}});
  const auto fill = [isBought](Widget& cell, const ActContent& reward) {
    cell.setTag(reward.content_id);
    GoalRow row = goalRowOf(reward);
    // goalRowOf() knows nothing of the purchase and would leave the claim button working. The text
    // replaces any lock it has set, and showGoalRow() then disables the button and shows the
    // reason.
    if (isOwn(reward) && !isBought && row.foot == GoalRow::Foot::Claim) {
      row.lock = stringCfgCom.content("act_fund_needed");
    }
    showGoalRow(cell, row);
  };
  showList<ActContent>(get<engine::ScrollView>(*root_, "lv"), get<Widget>(*root_, "item"), std::move(shown),
                       {this, fill});
}

}  // namespace

void activity_pages::openFund(engine::Node& place, int activity) {
  std::make_shared<FundPage>(activity)->addToPage(place);
}
