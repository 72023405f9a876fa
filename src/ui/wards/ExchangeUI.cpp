/*
 * Shows one exchange at a time between low and high items, in either direction, and sends the
 * chosen number of exchanges to the server. Direction, config row and number are the shared state.
 * A change of direction, a chosen material or a tool update leads to showExchange, which settles
 * the row and sets up the slider; the slider reports to showAmounts, whose number confirm then
 * sends.
 */
#include <algorithm>
#include <string>

#include "GameClass.h"
#include "config/LingbaoExchangeConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/WardsCom.h"
#include "ui/wards/WardsDB.h"

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// Exchanges the items that companions are recruited for with each other.
class ExchangeUI : public UIer {
 public:
  ExchangeUI();

 private:
  void chooseDirection(int direction);
  void openMaterials() { Game->wardsCom->openWardsSelectUI(direction_); }
  void chooseMaterial(const Value& chosen);
  void showExchange();
  void showItem(Widget& cell, std::int64_t tid);
  void showAmounts(int times);
  void confirm();

  bool isUpwards() const { return direction_ == WardsDB::LOW_TO_HIGH; }

  int direction_ = WardsDB::LOW_TO_HIGH;
  // Null until showExchange has picked a row; what reads it relies on that having happened.
  const LingbaoExchangeConfigRow* row_ = nullptr;
  // Counts exchanges, not items: with a rate of 3, a value of 2 stands for 6 low items and 2 high
  // ones.
  int times_ = 0;
  std::shared_ptr<Widget> panTabs_;
  std::shared_ptr<Widget> panLeft_;
  std::shared_ptr<Widget> panRight_;
  std::shared_ptr<Widget> panDesc_;
  std::shared_ptr<Widget> panSlider_;
  std::shared_ptr<Text> labNum_;
  std::shared_ptr<Widget> btnConfirm_;
};

ExchangeUI::ExchangeUI() : UIer("exchangeUI", Game->wardsCom) {
  loadCsb("ui/wards/exchangeUI.csb");
  setViewType(ViewType::partScr);
  bindWidgetList(*root_, {
                             {"panMain/panTabs", panTabs_},
                             {"panMain/panLeft", panLeft_},
                             {"panMain/panRight", panRight_},
                             {"panMain/panDesc", panDesc_},
                             {"panMain/panAmount/panSlider", panSlider_},
                             {"panMain/panAmount/panTotal/labNum", labNum_},
                             {"panMain/panButtons/btnSelect", {this, [this] { openMaterials(); }}},
                             {"panMain/panButtons/btnConfirm", btnConfirm_, {this, [this] { confirm(); }}},
                         });
  // The tag of each tab is used as the direction itself, so the tags in the layout have to match
  // the direction constants of WardsDB.
  const auto choose = [this](engine::CheckBox& tab, bool) { chooseDirection(tab.getTag()); };
  RadioDecorator::decorate(*panTabs_, {.callback = {this, choose}}).setRadioSelected(direction_, false);
  engine::events().listen(GlobalEvent::ON_LINGBAO_SELECTED,
                          {this, [this](const Value& chosen) { chooseMaterial(chosen); }}, *this);
  redrawOn({{{Cmd::update_tool}, [this] { showExchange(); }}});
}

void ExchangeUI::chooseDirection(int direction) {
  direction_ = direction;
  showExchange();
}

void ExchangeUI::chooseMaterial(const Value& chosen) {
  // The result isn't checked here, because showExchange replaces a row that isn't in the list of
  // the direction, null included.
  row_ = WardsDB::getLBData(chosen["tid"].toInt<int>(), direction_);
  showExchange();
}

/// What the present direction doesn't have gives way to its first exchange.
void ExchangeUI::showExchange() {
  const auto rows = WardsDB::getLBList(direction_);
  // With nothing to exchange in this direction, the cells and the slider keep what they showed
  // before.
  if (rows.empty()) return;
  // The search compares addresses, not contents, so a chosen row survives only if getLBData and
  // getLBList hand out the same objects.
  if (std::ranges::find(rows, row_) == rows.end()) row_ = rows.front();
  showItem(*panLeft_, row_->mertial);
  showItem(*panRight_, row_->target);
  // Only the item to be given can be chosen; the one received follows from the row.
  bindClickFunc(get<Widget>(*panLeft_, "imgIcon"), {this, [this] { openMaterials(); }});

  const std::string low = engine::formatText("%s个低级", row_->rate);
  const std::string high = "1个高级";
  setContent(get<Text>(*panDesc_, "child1"), isUpwards() ? low : high);
  setContent(get<Text>(*panDesc_, "child3"), isUpwards() ? high : low);

  const std::int64_t held = Game->toolDB->getToolNum(static_cast<int>(row_->mertial));
  // Upwards one exchange uses up rate items, and the division drops the remainder: 7 held at a
  // rate of 3 allow 2 exchanges. Downwards each held item is one exchange, so 7 held allow 7.
  const auto most = engine::Value(isUpwards() ? held / row_->rate : held).toInt<int>();
  Game->componentRender->renderSlider(*panSlider_, {.nNum = most, .minNum = 0, .maxNum = most},
                                      {this, [this](int times) { showAmounts(times); }});
}

void ExchangeUI::showItem(Widget& cell, std::int64_t tid) {
  addToolAttr(cell, {E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(tid)});
}

void ExchangeUI::showAmounts(int times) {
  times_ = times;
  // The low side of the exchange, whichever direction it goes. At a rate of 3 and 2 times, upwards
  // shows 6 on the left and 2 on the right, downwards 2 on the left and 6 on the right.
  const std::int64_t several = times * row_->rate;
  const auto show = [](Widget& cell, std::int64_t count) {
    get<Text>(cell, "txtNum").setString(engine::formatText("%s", count));
  };
  show(*panLeft_, isUpwards() ? several : times);
  show(*panRight_, isUpwards() ? times : several);
  setContent(*labNum_, engine::formatText("%s", isUpwards() ? times : several));
  changeEnabled(*btnConfirm_, times > 0);
}

void ExchangeUI::confirm() {
  // The number starts at 0 and is set by the slider, so nothing is sent before it has reported or
  // while nothing can be afforded.
  if (times_ > 0) Game->wardsCom->reqToExchangeLB(static_cast<int>(row_->id), times_);
}

}  // namespace

static const ScreenEntry exchangeUIEntry("ui.wards.exchangeUI", "exchangeUI",
                                         [] { Game->wardsCom->openExchangeUI(); });

void WardsCom::openExchangeUI() { std::make_shared<ExchangeUI>()->addToScene(); }
