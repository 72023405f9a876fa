/*
 * Offers the next star of a companion: its state now, its state with one star more, and the cost.
 * The screen keeps the tid and not the data, so that show() and upgrade() each fetch the companion
 * afresh. show() runs again when companions, tools or player attributes change; upgrade() checks
 * the cost, sends the request and closes the screen.
 */
#include "GameClass.h"
#include "config/AttendantStarConfig.h"
#include "engine/widgets/ListView.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/attendant/StarSide.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

using engine::get;
using engine::Widget;

namespace {

/// Money first, so that its lack is told first.
std::vector<Triple> getStarCost(const AttendantData& companion) {
  // The row is that of the star he has now: going from 3 to 4 costs what row 3 says. Without a
  // row, or at the highest star, the cost is empty.
  const auto* row = AttendantStarConfig.find(companion.star);
  if (!row || checkMaxStar(companion.star)) return {};
  // A copy, as the chips are added to it and the config row must stay as it is.
  std::vector<Triple> cost = row->money_cost;
  cost.push_back(tools(companion.chip_id, row->chips_cost));
  return cost;
}

/// A whole star for a companion, and what it costs.
class UpgradeStarUI : public UIer {
 public:
  explicit UpgradeStarUI(int tid);

 private:
  void show();
  void upgrade();

  int tid_;
  std::shared_ptr<Widget> panSpine_;
  std::shared_ptr<Widget> panSides_;
  std::shared_ptr<engine::ListView> lvMaterial_;
  std::shared_ptr<Widget> itemCost_;
  std::shared_ptr<Widget> btnUpgrade_;
};

UpgradeStarUI::UpgradeStarUI(int tid) : UIer("UpgradeStarUI", Game->attendantCom), tid_(tid) {
  loadFullCsb("ui/attendant/upgradeStarUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/panSpine", panSpine_},
                             {"panMain/panSides", panSides_},
                             {"panMain/lvMaterial", lvMaterial_},
                             {"panMain/itemCost", itemCost_},
                             {"panMain/btnUpgrade", btnUpgrade_, {this, [this] { upgrade(); }}},
                         });
  // The constructor doesn't call show() itself; the drawing is left to what is registered here.
  redrawOn({{{Cmd::companion_list, Cmd::update_tool, Cmd::update_player_attr}, [this] { show(); }}});
}

void UpgradeStarUI::show() {
  const AttendantPtr companion = Game->attendantDB->getAttendantDataByTid(tid_);
  showCompanionFigure(*panSpine_, *companion);
  showStarSide(get<Widget>(*panSides_, "panLeft"), *companion, companion->apti_attr);
  const bool canRise = !checkMaxStar(companion->star);
  ::changeVisible(get<Widget>(*panSides_, "imgArrow"), canRise);
  ::changeVisible(get<Widget>(*panSides_, "panRight"), canRise);
  btnUpgrade_->setVisible(canRise);
  get<Widget>(*root_, "panMain/labFull").setVisible(!canRise);
  // Must stay above the return below: at the highest star the cost is empty, and this call is what
  // hands the empty list to the widgets after the last upgrade.
  showRewards(*lvMaterial_, *itemCost_, getStarCost(*companion), ItemTap::getWay);
  if (!canRise) return;
  // The preview is a copy with the star raised, so the stored companion isn't touched. At star 3
  // the right side reads star 4, with the growth that getGrowthAtStar() finds for 4.
  AttendantData after = *companion;
  ++after.star;
  showStarSide(get<Widget>(*panSides_, "panRight"), after, getGrowthAtStar(after, after.star));
}

void UpgradeStarUI::upgrade() {
  // Runs only once the cost is covered. The request goes first, as it still needs tid_ from this
  // screen.
  const auto send = [this] {
    Game->attendantCom->reqToUpgradeStar(tid_);
    destroy();
  };
  // Works out the cost anew at the tap and doesn't reuse what show() has drawn, so it fits the
  // star held at that moment.
  Game->checkEnoughAndTips(getStarCost(*Game->attendantDB->getAttendantDataByTid(tid_)), {this, send});
}

}  // namespace

static const ScreenEntry upgradeStarUIEntry("ui.attendant.UpgradeStarUI", "UpgradeStarUI",
                                            [] { Game->attendantCom->openUpgradeStarUI(2101); });

void AttendantCom::openUpgradeStarUI(int tid) { std::make_shared<UpgradeStarUI>(tid)->addToScene(); }
