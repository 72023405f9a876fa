/*
 * Lets the player swap an item for one of the things in its effect_param, in a number set on the
 * slider of HowManyUI. A tap on a cell moves chosen_ and redraws the list, and confirm sends that
 * choice with the count. Bag updates renew both the list and the slider's upper bound.
 */
#include "GameClass.h"
#include "config/ItemConfig.h"
#include "engine/widgets/Lookup.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/HowManyUI.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Exchanges an item for one of several things.
class ToolExchangeUI : public HowManyUI {
 public:
  explicit ToolExchangeUI(int tid);

 private:
  void showChoices();
  void showChoice(Widget& cell, const Triple& thing, std::size_t index);
  void confirm() override;

  int tid_;
  std::size_t chosen_ = 0;
  std::shared_ptr<engine::ScrollView> scvChoices_;
  std::shared_ptr<Widget> choice_;
};

ToolExchangeUI::ToolExchangeUI(int tid)
    : HowManyUI("ToolExchangeUI", "ui/tool/toolExchangeUI.csb"), tid_(tid) {
  bindWidgetList(*root_, {{"panMain/scvChoices", scvChoices_}, {"panMain/choice", choice_}});
  // Starts at 1, but with none in the bag ask cuts it to 0, and then the button can't confirm.
  ask(Game->toolDB->getToolNum(tid_), 1);
  // The present count goes back into ask, so it survives a bag update unless too few are left: 5
  // chosen with 3 remaining becomes 3.
  redrawOn({
      {{GlobalEvent::ON_TOOL_UPDATE, Cmd::update_player_attr}, [this] { showChoices(); }},
      {{GlobalEvent::ON_TOOL_UPDATE}, [this] { ask(Game->toolDB->getToolNum(tid_), getCount()); }},
  });
}

void ToolExchangeUI::showChoices() {
  const auto show = [this](Widget& cell, const Triple& thing, std::size_t index) {
    showChoice(cell, thing, index);
  };
  showList(*scvChoices_, *choice_, ItemConfig.effect_param(tid_), {this, show}, {.perRow = 4});
}

void ToolExchangeUI::showChoice(Widget& cell, const Triple& thing, std::size_t index) {
  addToolAttr(get<Widget>(cell, "cell"), thing, ItemTap::nothing);
  get<Widget>(cell, "imgSelected").setVisible(index == chosen_);
  const auto choose = [this, index] {
    // The whole list is redrawn after this, which also takes the mark off the cell chosen before.
    chosen_ = index;
    showChoices();
  };
  bindWidgetList(cell, {{"cell/imgIcon", {this, choose}}});
}

void ToolExchangeUI::confirm() {
  const std::vector<Triple> choices = ItemConfig.effect_param(tid_);
  // An index past the end, as with an empty effect_param, sends nothing; the window closes either
  // way.
  if (chosen_ < choices.size()) Game->toolCom->reqToExchange(tid_, getCount(), choices[chosen_]);
  destroy();
}

}  // namespace

static const ScreenEntry toolExchangeUIEntry("ui.tool.ToolExchangeUI", "ToolExchangeUI",
                                             [] { Game->toolCom->openToolExchangeUI(10096); });

void ToolCom::openToolExchangeUI(int tool) { std::make_shared<ToolExchangeUI>(tool)->addToScene(); }
