/*
 * Asks how many pieces to buy, shows what they cost together and hands the number to the trade's
 * `exec_func`. The constructor works out how many the player can pay for; from then on `getCost`
 * derives the price from the current count, both for display and for the check on confirming.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetEffects.h"
#include "ui/tool/HowManyUI.h"
#include "ui/tool/Thing.h"
#include "ui/tool/ToolCom.h"

using engine::get;
using engine::Widget;

namespace {

/// Buys something piece by piece.
class ComExchangeUI : public HowManyUI {
 public:
  explicit ComExchangeUI(PieceTrade trade);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  Triple getCost() const;
  void onCount() override;
  void confirm() override;

  PieceTrade trade_;
};

ComExchangeUI::ComExchangeUI(PieceTrade trade)
    : HowManyUI("ComExchangeUI", "ui/tool/comExchangeUI.csb"), trade_(std::move(trade)) {
  showThing(get<Widget>(*root_, "panMain/panItem"), trade_.data);
  const Triple& price = trade_.cost_data;
  const std::int64_t held = Game->getNum(price.type, price.id);
  // The price is raised to at least 1, so that a free thing doesn't divide by zero. With 2500 held
  // and a price of 1000, the most is 2.
  const std::int64_t most = held / std::max<std::int64_t>(static_cast<std::int64_t>(price.amount), 1);
  ask(most, most);
}

Triple ComExchangeUI::getCost() const {
  // Works on a copy: `trade_` must keep the price of a single piece, or each call would multiply
  // it again.
  Triple cost = trade_.cost_data;
  cost.amount *= getCount();
  return cost;
}

void ComExchangeUI::onCount() {
  const Triple cost = getCost();
  Widget& panCost = get<Widget>(*root_, "panMain/panCost");
  addToolAttr(panCost, cost, ItemTap::getWay);
  setTextColor(get<engine::Text>(panCost, "txtNum"), colorOfEnough(Game->checkEnough(cost)));
}

void ComExchangeUI::confirm() {
  if (getCount() == 0) return Game->tipMsg(stringCfgCom.content("tool_no_count"));
  const auto buy = [this] {
    trade_.exec_func(getCount());
    destroy({});
  };
  // The cost is checked again here, since what the player holds can have changed since the screen
  // opened.
  if (trade_.exec_func) Game->checkEnoughAndTips({getCost()}, {this, buy});
}

void ComExchangeUI::destroy(const engine::Callback& afterClose) {
  // Told before the base class closes the screen, after a purchase as well as without one.
  if (!isDirty()) trade_.callBack();
  UIer::destroy(afterClose);
}

}  // namespace

static const ScreenEntry comExchangeUIEntry("ui.tool.ComExchangeUI", "ComExchangeUI", [] {
  Game->toolCom->openComExchangeUI({.data = {E_ROLE_ATTR_TYPE::TOOL, 10077, 1},
                                    .cost_data = {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1000}});
});

void ToolCom::openComExchangeUI(const PieceTrade& trade) {
  std::make_shared<ComExchangeUI>(trade)->addToScene();
}
