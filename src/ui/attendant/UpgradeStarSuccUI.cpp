/*
 * Shows a companion before and after it has gained a star, side by side, with growth and fight
 * power. The state before isn't stored anywhere here: it is worked back from the present one, so
 * the database must already hold the new star when the screen opens. showSide() then treats both
 * states alike.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "framework/Texts.h"
#include "rules/FightPower.h"
#include "ui/attendant/AttendantAttrs.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/attendant/StarSide.h"
#include "ui/common/Reveal.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kLastStep = 10;

/// Shows what a new star has made of a companion.
class UpgradeStarSuccUI : public UIer {
 public:
  explicit UpgradeStarSuccUI(const AttendantData& companion);

 private:
  void showSide(const char* name, const AttendantData& companion, const FightAttrs& growth);

  std::shared_ptr<Widget> panMain_;
};

UpgradeStarSuccUI::UpgradeStarSuccUI(const AttendantData& companion)
    : UIer("UpgradeStarSuccUI", Game->attendantCom) {
  constexpr double kLook = 1;
  loadFullCsb("ui/attendant/upgradeStarSuccUI.csb");
  bindWidgetList(*root_, {{"panMain", panMain_, {this, [this] { destroy(); }}}});
  // Works on a copy, so the companion itself keeps its star. One that is now at star 4 gives a
  // left side of star 3 with sub_star 10, the end of the star before.
  AttendantData before = companion;
  before.star = companion.star - 1;
  before.sub_star = kLastStep;
  showSide("panSides/panLeft", before, getGrowthAtStar(companion, before.star));
  // The present growth is taken as stored; the one on the left has to be looked up for its star.
  showSide("panSides/panRight", companion, companion.apti_attr);
  showCompanionFigure(get<Widget>(*panMain_, "panSpine"), companion, FigureScale::reveal);
  playReveal(*panMain_);
  common_util::playSoundByConfig("hero_star_up");
  // The whole panel closes the screen when tapped, so its touch is held back at first; otherwise a
  // hasty tap would end the reveal before it is seen.
  delayButtonTouch(*panMain_, kLook);
}

void UpgradeStarSuccUI::showSide(const char* name, const AttendantData& companion, const FightAttrs& growth) {
  FightAttrs attributes;
  // Takes only the names from base_attr. In the copy made for the left side its amounts are still
  // those of the new star, so each value is calculated anew from the companion passed in.
  for (const auto& [attribute, amount] : companion.base_attr) {
    attributes[attribute] = getCulBaseAttrValue(companion, attribute);
  }
  auto& side = get<Widget>(*panMain_, name);
  showStarSide(side, companion, growth);
  write(side, {{"labPower", stringCfgCom.contentfmt("att_star_power", calcFightPower(attributes))}});
}

}  // namespace

static const ScreenEntry upgradeStarSuccUIEntry("ui.attendant.UpgradeStarSuccUI", "UpgradeStarSuccUI",
                                                [] { Game->attendantCom->openUpgradeStarSuccUI(2101); });

void AttendantCom::openUpgradeStarSuccUI(int tid) {
  std::make_shared<UpgradeStarSuccUI>(*Game->attendantDB->getAttendantDataByTid(tid))->addToScene();
}
