/*
 * Shows an investment, its seven daily rewards and what they add up to. On `act_investment`
 * showAll() derives everything anew from the investment data: listDays() gives each day its state,
 * showSum() fills the part with the total and the buy button, and the list follows. The data's
 * `day` decides most of it, with 0 for not bought and otherwise the day that has been reached.
 * Buying and claiming only send requests and leave the view as it is.
 */
#include <numeric>
#include <vector>

#include "GameClass.h"
#include "config/ActivityInvestAwardConfig.h"
#include "config/RechargeConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/RowKey.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/recharge/RechargeCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// Used both for the price on the button and for the purchase, so the two can't differ.
constexpr int kInvestment = 998;
constexpr int kDays = 7;

enum class E_INVEST_DAY_STATE { NEED_BUY, CAN_GET, GOT, NOT_AVAILABLE };

struct Day {
  int day = 0;
  std::vector<Triple> award;
  E_INVEST_DAY_STATE state = E_INVEST_DAY_STATE::NEED_BUY;

  bool operator==(const Day&) const = default;
};

E_INVEST_DAY_STATE stateOf(const InvestmentData& investment, int day) {
  // Tested first, as with day 0 all seven would otherwise count as not yet reached. With day 3
  // reached and day 1 taken, day 1 is GOT, days 2 and 3 are CAN_GET and days 4 to 7 are
  // NOT_AVAILABLE.
  if (investment.day == 0) return E_INVEST_DAY_STATE::NEED_BUY;
  if (day > investment.day) return E_INVEST_DAY_STATE::NOT_AVAILABLE;
  return investment.got_awards.contains(day) ? E_INVEST_DAY_STATE::GOT : E_INVEST_DAY_STATE::CAN_GET;
}

std::vector<Day> listDays() {
  const InvestmentData& investment = Game->actCom->getDB().getInvestmentActData();
  std::vector<Day> days;
  for (int day = 1; day <= kDays; ++day) {
    // The awards depend on the round as well as on the day, so both go into the key.
    days.push_back(
        {day, ActivityInvestAwardConfig.award(rowKey(investment.round, 10, day)), stateOf(investment, day)});
  }
  return days;
}

/// What the player pays in once comes back over the seven days that follow.
class InvestmentActUI : public UIer {
 public:
  InvestmentActUI();

 private:
  void showAll();
  void showSum(const std::vector<Day>& days);
  void buy();
};

InvestmentActUI::InvestmentActUI() : UIer("InvestmentActUI", Game->actCom) {
  loadCsb("ui/activity/InvestmentActUI.csb");
  showActHeader(get<Widget>(*root_, "header"), E_ACT_ID::INVESTMENT);
  bindWidgetList(*root_, {{"panDetailView/btnBuy", {this, [this] { buy(); }}}});
  redrawOn({{{Cmd::act_investment}, [this] { showAll(); }}});
}

void InvestmentActUI::showAll() {
  constexpr std::size_t kOutOfView = 4;  // from this index on
  const std::vector<Day> days = listDays();
  showSum(days);
  const auto fill = [](Widget& cell, const Day& day) {
    write(cell, {{"labName", stringCfgCom.contentfmt("investment_tips", day.day)}});
    fillPlaces(cell, "panItem_", day.award,
               [](Widget& item, const Triple& gain) { addToolAttr(item, gain); });
    const bool isTaken = day.state == E_INVEST_DAY_STATE::GOT;
    get<Widget>(cell, "imgGot").setVisible(isTaken);
    Widget& take = get<Widget>(cell, "btnGet");
    take.setVisible(!isTaken);
    // Days before the purchase and days not yet reached look alike: the button shows but is
    // disabled.
    changeEnabled(take, day.state == E_INVEST_DAY_STATE::CAN_GET);
    // Copies only the day's number, so the callback doesn't depend on the record it was filled
    // from.
    bindWidgetList(
        cell, {{"btnGet", {Game->actCom, [id = day.day] { Game->actCom->reqToGetInvestmentAward(id); }}}});
  };
  auto& list = showList<Day>(get<engine::ScrollView>(*root_, "lv"), get<Widget>(*root_, "panModel"), days,
                             {this, fill});
  // Ends as the index of the last claimable day, or 0 if there is none, which causes no jump. With
  // days 2 and 6 claimable it is 5 and the list jumps; with day 4 as the last it is 3 and the list
  // stays.
  std::size_t latest = 0;
  for (std::size_t i = 0; i < days.size(); ++i) {
    if (days[i].state == E_INVEST_DAY_STATE::CAN_GET) latest = i;
  }
  if (latest >= kOutOfView) list.jumpToItem(latest, 1);
}

/// All that the first rewards bring together.
void InvestmentActUI::showSum(const std::vector<Day>& days) {
  Widget& sum = get<Widget>(*root_, "panDetailView");
  // The kind of reward comes from the last day and only the amounts are added, so the sum holds as
  // long as the first rewards are all of one kind. `days` must not be empty, which listDays()
  // ensures. A day without an award adds 0.
  Triple total = days.back().award.empty() ? Triple() : days.back().award.front();
  total.amount = 0;
  for (const Day& day : days) total.amount += day.award.empty() ? 0 : day.award.front().amount;
  addToolAttr(get<Widget>(sum, "panGet"), total);
  const AttrData data = Game->attrCom->getAttrData(total);
  write(sum, {{"labTotal", data.name + " × " + data.num}});

  const bool isBought = Game->actCom->getDB().getInvestmentActData().day > 0;
  get<Widget>(sum, "imgGot").setVisible(isBought);
  Widget& buy = get<Widget>(sum, "btnBuy");
  buy.setVisible(!isBought);
  setTitleString(buy, stringCfgCom.contentfmt("act_buy_for", RechargeConfig.rmb(kInvestment)));
}

void InvestmentActUI::buy() {
  // Asks the data again instead of relying on the hidden button, so no purchase is requested once
  // the investment is known to be bought.
  if (Game->actCom->getDB().getInvestmentActData().day == 0) Game->rcgCom->reqRcg(kInvestment, true);
}

}  // namespace

void activity_pages::openInvestment(engine::Node& place) {
  std::make_shared<InvestmentActUI>()->addToPage(place);
}
