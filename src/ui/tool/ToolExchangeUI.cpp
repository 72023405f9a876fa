#include <algorithm>
#include <limits>

#include "GameClass.h"
#include "config/ItemConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Exchanges an item for one of several things.
class ToolExchangeUI : public UIer {
 public:
  explicit ToolExchangeUI(int tid);

 private:
  void showChoices();
  void showChoice(Widget& cell, const Triple& thing, std::size_t index);
  void showRange();
  void showCount(int count);
  void confirm();

  int tid_;
  std::size_t chosen_ = 0;
  int count_ = 1;
  int held_ = 0;
  std::shared_ptr<engine::ScrollView> _scvChoices;
  std::shared_ptr<Widget> _choice;
  std::shared_ptr<Widget> _btnConfirm;
};

ToolExchangeUI::ToolExchangeUI(int tid) : UIer("ToolExchangeUI", Game->toolCom), tid_(tid) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/tool/toolExchangeUI.csb");
  bindWidgetList(*_root, {
                             {"panMain/scvChoices", _scvChoices},
                             {"panMain/choice", _choice},
                             {"panMain/btnConfirm", _btnConfirm, {this, [this] { confirm(); }}},
                         });
  redrawOn({
      {{13004, 11001}, [this] { showChoices(); }},
      {{13004}, [this] { showRange(); }},
  });
}

void ToolExchangeUI::showChoices() {
  const auto show = [this](Widget& cell, const Triple& thing, std::size_t index) {
    showChoice(cell, thing, index);
  };
  showList(*_scvChoices, *_choice, ItemConfig.effect_param(tid_), {this, show}, {.perRow = 4});
}

void ToolExchangeUI::showChoice(Widget& cell, const Triple& thing, std::size_t index) {
  addToolAttr(get<Widget>(cell, "cell"), thing, ItemTap::nothing);
  get<Widget>(cell, "imgSelected").setVisible(index == chosen_);
  const auto choose = [this, index] {
    chosen_ = index;
    showChoices();
  };
  bindWidgetList(cell, {{"cell/imgIcon", {this, choose}}});
}

void ToolExchangeUI::showRange() {
  held_ = static_cast<int>(
      std::min<std::int64_t>(Game->toolDB->getToolNum(tid_), std::numeric_limits<int>::max()));
  Game->componentRender->renderSlider(get<Widget>(*_root, "panMain/slider"),
                                      {.nNum = std::min(count_, held_), .minNum = 0, .maxNum = held_},
                                      {this, [this](int count) { showCount(count); }});
}

void ToolExchangeUI::showCount(int count) {
  count_ = count;
  get<engine::Text>(*_root, "panMain/labSelectedNum").setString(engine::formatText("%d/%d", count_, held_));
  changeEnabled(*_btnConfirm, count_ > 0);
}

void ToolExchangeUI::confirm() {
  const std::vector<Triple> choices = ItemConfig.effect_param(tid_);
  if (chosen_ < choices.size()) Game->toolCom->reqToExchange(tid_, count_, choices[chosen_]);
  destroy();
}

}  // namespace

static const ScreenEntry screenEntry("ui.tool.ToolExchangeUI", "ToolExchangeUI",
                                     [] { Game->toolCom->openToolExchangeUI(10096); });

void ToolCom::openToolExchangeUI(int tool) { std::make_shared<ToolExchangeUI>(tool)->addToScene(); }
