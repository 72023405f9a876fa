/*
 * Shows the materials that can be exchanged in one direction, with the amount held of each, and
 * reports the one the player picks. The rows come from WardsDB and are shown again when the tool
 * counts change. A pick travels as a global event, so this screen needn't know who waits for it,
 * and then the screen closes; the shade closes it without an event.
 */
#include "GameClass.h"
#include "config/LingbaoExchangeConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolDB.h"
#include "ui/wards/WardsCom.h"
#include "ui/wards/WardsDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Chooses which item is exchanged.
class WardsSelectUI : public UIer {
 public:
  explicit WardsSelectUI(int direction);

 private:
  using Exchange = const LingbaoExchangeConfigRow*;
  void showItem(Widget& cell, Exchange exchange);
  void choose(int tid);

  // Fixed when the screen opens: it selects the rows and goes out again with the choice.
  int direction_;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> panItem_;
};

WardsSelectUI::WardsSelectUI(int direction) : UIer("wardsSelectUI", Game->wardsCom), direction_(direction) {
  loadCsb("ui/wards/wardsSelectUI.csb");
  setViewType(ViewType::modal);
  bindWidgetList(*root_, {
                             {"panShade", {this, [this] { onClose(); }}},
                             {"panMain/lv", lv_},
                             {"panMain/panItem", panItem_},
                         });
  // Captured by value in the redraw below, which can run after this constructor has returned.
  const auto fill = [this](Widget& cell, Exchange exchange) { showItem(cell, exchange); };
  redrawOn({{{Cmd::update_tool}, [this, fill] {
               showList(*lv_, *panItem_, WardsDB::getLBList(direction_), {this, fill});
             }}});
}

void WardsSelectUI::showItem(Widget& cell, Exchange exchange) {
  // The row's material serves as the tool id: it finds the count held, fills the item's display
  // and is what a click reports.
  const auto tid = static_cast<int>(exchange->mertial);
  const std::int64_t held = Game->toolDB->getToolNum(tid);
  const Triple item = tools(tid, held);
  addToolAttr(get<Widget>(cell, "panTool"), item);
  addToolAttr(cell, item);
  get<engine::Text>(cell, "txtNum/labNum").setString(engine::formatText("%s", held));
  bindClickFunc(get<Widget>(cell, "btnSelect"), {this, [this, tid] { choose(tid); }});
}

// Both tid and divt_id carry the same id, and event_type the direction: picking material 5 from
// the LOW_TO_HIGH list sends 5, 5 and 1. Listeners are told before the screen closes.
void WardsSelectUI::choose(int tid) {
  Game->dispatchCustomEvent(GlobalEvent::ON_LINGBAO_SELECTED,
                            Value::record({{"tid", tid}, {"divt_id", tid}, {"event_type", direction_}}));
  onClose();
}

}  // namespace

static const ScreenEntry wardsSelectUIEntry("ui.wards.wardsSelectUI", "wardsSelectUI",
                                            [] { Game->wardsCom->openWardsSelectUI(WardsDB::LOW_TO_HIGH); });

void WardsCom::openWardsSelectUI(int direction) { std::make_shared<WardsSelectUI>(direction)->addToScene(); }
