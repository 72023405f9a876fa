/*
 * Describes one place of the travel board and offers to go straight there for a special die.
 * `show` fills the dialog from the place's row, and `walk` checks for the die and then runs the
 * function given by whoever opened the dialog. The dialog sends no request of its own; the walk
 * itself is up to that function.
 */
#include <memory>

#include "GameClass.h"
#include "config/TravelConfig.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/Tools.h"
#include "ui/common/EventDialog.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"

using engine::get;
using engine::Widget;

namespace {

/// What a named place of the travel board offers, and the way straight there.
class TravelDescUI : public UIer {
 public:
  TravelDescUI(int grid, engine::Callback setOff);

 private:
  void show();
  void walk();

  // Just the number is kept; `show` looks up the row at each redraw, at the level that the board
  // has then.
  int grid_;
  engine::Callback setOff_;
};

TravelDescUI::TravelDescUI(int grid, engine::Callback setOff)
    : UIer("travelDescUI", Game->travelCom), grid_(grid), setOff_(std::move(setOff)) {
  loadFullCsb("ui/travel/travelDescUI.csb");
  setViewType(ViewType::partScr);
  bindWidgetList(*root_, {{"panMain/btnGo", {this, [this] { walk(); }}}});
  // `panTool` shows the die that the walk needs, so the dialog is redrawn when the player's items
  // change.
  redrawOn({{{Cmd::update_player_attr, Cmd::update_tool}, [this] { show(); }}});
}

void TravelDescUI::show() {
  const auto* const place = Game->travelDB->getGridData(grid_);
  // Without a row for this level the widgets stay as the layout has them.
  if (!place) return;
  showGround(get<engine::ImageView>(*root_, "panMain/panBg/imgBg"), place->bg);
  write(*root_, {{"panMain/txtTitle", place->name},
                 {"panMain/panDesc/labDesc_1", place->desc_1},
                 {"panMain/panDesc/labDesc_2", place->desc_2}});
  showRewards(get<engine::ListView>(*root_, "panMain/lv"), get<Widget>(*root_, "panMain/panItem"),
              place->show_award);
  addToolAttr(get<Widget>(*root_, "panMain/panTool"), tools(TravelDB::kDice), ItemTap::getWay);
}

void TravelDescUI::walk() {
  const auto setOff = [this] {
    // Called before `destroy`, since it is a member and needs the dialog to be there still.
    setOff_();
    destroy();
  };
  // `setOff` runs only if he has the die; otherwise the dialog stays open.
  Game->checkEnoughAndTips({tools(TravelDB::kDice)}, {this, setOff});
}

}  // namespace

static const ScreenEntry travelDescUIEntry("ui.travel.travelDescUI", "travelDescUI", [] {
  // The row of a place is found by level and number, and opened by name the dialog may have no
  // level chosen yet.
  Game->travelDB->setTravelLevel(1);
  Game->travelCom->openTravelDescUI(1, {});
});

void TravelCom::openTravelDescUI(int grid, const engine::Callback& setOff) {
  std::make_shared<TravelDescUI>(grid, setOff)->addToScene();
}
