/*
 * Shows a companion's progress through the ten steps of its current star and lets the player pay
 * for the next step or, after the tenth, for the new star. One pair of functions draws the slots
 * and the cost from the companion's data and reruns on the listed commands. A tap goes through
 * step(), which checks the cost and sends the request, and then onStepped(), which plays the
 * effects and, for a new star, opens the result after a short delay.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/CompanionGrowth.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/perform/PerformMgr.h"
#include "ui/tool/ToolCom.h"

using engine::formatText;
using engine::get;
using engine::Widget;

namespace {

// Also the number of panSlot widgets that the layout must hold, and the sub_star at which the
// button for a new star replaces the one for a step.
constexpr int kSteps = 10;

/// The ten steps from a companion's star to the next one, each with the attribute that it brings.
class ComponentStar : public CompanionPage {
 public:
  explicit ComponentStar(Shown shown);

 private:
  void showSteps();
  void showCost();
  void step();
  void onStepped(bool isStar);
  // Slots count from 1 to kSteps, as in panSlot1 to panSlot10.
  Widget& getSlot(int number) const { return get<Widget>(*root_, formatText("panSlot%d", number)); }

  std::shared_ptr<Widget> panShow_;
  std::shared_ptr<Widget> btnAct_;
  std::shared_ptr<Widget> btnUpgradeStar_;
  Hold messages_;  // until the new star shows itself
};

ComponentStar::ComponentStar(Shown shown)
    : CompanionPage("ComponentStar", "ui/attendant/componentStar.csb", std::move(shown)) {
  const auto getMore = [this] {
    // Worked out at the tap, so it fits the step reached by then. An empty cost opens nothing.
    const std::vector<Triple> cost = getAttendantSubStarCost(*getData());
    if (!cost.empty()) Game->toolCom->openGainWayUI(cost.front());
  };
  const auto describe = [this] { Game->attendantCom->openAttendantStarDescUI(getData()); };
  bindWidgetList(*root_, {
                             {"btnTips", {this, describe}},
                             {"panShow", panShow_},
                             {"panShow/btnAct", btnAct_, {this, [this] { step(); }}},
                             {"panShow/btnUpgradeStar", btnUpgradeStar_, {this, [this] { step(); }}},
                             {"panShow/btnAdd", {this, getMore}},
                         });
  // Split in two so that a change in items or player attributes redraws only the cost and leaves
  // the slots alone.
  redrawOn({
      {{Cmd::companion_list}, [this] { showSteps(); }},
      {{Cmd::companion_list, Cmd::update_tool, Cmd::update_player_attr}, [this] { showCost(); }},
  });
}

/// Who has all stars has all steps of the last one.
void ComponentStar::showSteps() {
  const AttendantPtr companion = getData();
  const bool isFull = checkMaxStar(companion->star);
  // Past the last star there are no further steps to describe. If the highest star is 5, a
  // companion at 5 shows the steps of star 4, and done lights all ten; one at star 3 with sub_star
  // 4 shows the steps of star 3 with slots 1 to 4 lit.
  const int star = std::min(companion->star, getMaxStar() - 1);
  const int done = isFull ? kSteps : companion->sub_star;
  const auto aptitude = static_cast<int>(BaseAttendantConfig.aptitude(companion->tid));
  for (int number = 1; number <= kSteps; ++number) {
    const SubStarDesc bonus = getAttendantSubStarDesc(star, number, aptitude);
    write(getSlot(number), {{"labAttr", bonus.name}, {"labAct", bonus.value}});
    get<Widget>(getSlot(number), "imgLit").setVisible(number <= done);
  }
  // These texts use the real star, not the capped one above.
  write(*root_, {{"labStar", stringCfgCom.contentfmt("attendant_star", companion->star)},
                 {"labDesc", AttendantStarConfig.star_desc(companion->star)}});
  // Hides the cost and both buttons together, for somebody else's companion or one with all stars.
  panShow_->setVisible(!isOther() && !isFull);
  btnAct_->setVisible(companion->sub_star < kSteps);
  btnUpgradeStar_->setVisible(companion->sub_star >= kSteps);
}

void ComponentStar::showCost() {
  const AttendantPtr companion = getData();
  const std::vector<Triple> cost = getAttendantSubStarCost(*companion);
  // With nothing to pay, the widgets keep their last content.
  if (cost.empty()) return;
  addToolAttr(get<Widget>(*panShow_, "panNeed"), cost.front(), ItemTap::getWay);
  const bool isEnough = checkUpgradeStarChipEnough(*companion);
  get<Widget>(*btnAct_, "imgRed").setVisible(isEnough);
  get<Widget>(*btnUpgradeStar_, "imgRed").setVisible(isEnough);
}

void ComponentStar::step() {
  const AttendantPtr companion = getData();
  // isStar is fixed before the request, because by the time of the answer sub_star may already
  // belong to the new star.
  const auto send = [this, isStar = companion->sub_star >= kSteps] {
    const engine::Callback done{this, [this, isStar] { onStepped(isStar); }};
    Game->attendantCom->reqToUpgradeStar(getAttendantId(), done);
  };
  // The request is passed on as a callback, so the check of the cost comes before any sending.
  Game->checkEnoughAndTips(getAttendantSubStarCost(*companion), {this, send});
}

/// A new star lights up all steps before it shows what it has brought.
void ComponentStar::onStepped(bool isStar) {
  constexpr double kLight = 0.6;
  const int last = isStar ? kSteps : getData()->sub_star;
  // A plain step bursts only the slot just reached: going from 3 to 4 starts and ends at 4. A new
  // star runs from 1 to 10.
  for (int number = isStar ? 1 : last; number <= last; ++number)
    playEffect(getSlot(number), "burst_quality1");
  Game->notify("on_upgrade_star_succeed");
  if (!isStar) return;
  // Kept in a member because the hold has to outlast this function, until showResult runs 0.6
  // seconds later.
  messages_ = Game->pfmMgr->holdMsg(PerformMgr::Toasts::Delayed);
  const auto showResult = [this] {
    Game->attendantCom->openUpgradeStarSuccUI(getAttendantId());
    // Released only after the result view is opened, so held messages don't come before it.
    messages_.release();
  };
  doSthDelay({this, showResult}, kLight);
}

}  // namespace

static const ScreenEntry componentStarEntry("ui.attendant.ComponentStar", "ComponentStar", [] {
  AttendantCom& com = *Game->attendantCom;
  // Opens the detail view on its pellet tab and closes the pellet page there, since the star page
  // goes into the same view.
  com.openAttendantDetailOnMain(AttendantCom::PELLET);
  com.closeView("ComponentPellet");
  if (UIer* host = com.getView("attendantDetailUI")) {
    com.openComponentStarUI({.tid = 2101}, get<Widget>(host->getRoot(), "panMain/panSubSystem"));
  }
});

void AttendantCom::openComponentStarUI(const Shown& shown, engine::Node& host) {
  std::make_shared<ComponentStar>(shown)->addToPage(host);
}
