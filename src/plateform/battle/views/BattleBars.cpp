/*
 * Keeps one side's HP bar, fury and first-attack number in step with the battle data. The refresh
 * methods read the current values from the battle each time, so callers pass no amounts. The
 * constructor sets the HP without animation and builds the water of the fury. runHPBarZeroToFull
 * then empties the bar and lets it rise by timed waits of the view, after which the fury is
 * refreshed too.
 */
#include "plateform/battle/views/BattleBars.h"

#include <string>

#include "GameClass.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleEffc.h"
#include "plateform/battle/views/BattleView.h"
#include "ui/common/WidgetLooks.h"

namespace action = engine::action;
using engine::Vec2;
using engine::Widget;

namespace {

Vec2 middleOf(const engine::Node& node) { return {node.getContentWidth() / 2, node.getContentHeight() / 2}; }

}  // namespace

// The side is kept by reference and must outlive the bars. number_ and mark_ are looked up inside
// hp_, so hp_ has to be declared before them.
BattleBars::BattleBars(BattleSide& side)
    : side_(side),
      hp_(engine::get<engine::LoadingBar>(side.panel, "Panel_HP/HP")),
      back_(engine::get<engine::LoadingBar>(side.panel, "Panel_HP/HP_back")),
      number_(engine::get<engine::Text>(hp_, "HP_txt")),
      mark_(engine::get<Widget>(hp_, "imgFubiao")),
      firstAttack_(engine::get<engine::Text>(side.panelR, "Panel_firAtk/firstAtkNum")) {
  // Stays hidden until runHPBarZeroToFull lets the bar rise.
  mark_.setVisible(false);
  firstAttack_.setString(std::to_string(side.getTeam().priority));
  refreshHP(true);
  initFury();
}

// --- HP ---

void BattleBars::refreshHP(bool atOnce) {
  const BattleDB& battle = Game->battleCom->getBattleDB();
  const double percent = battle.getHPPercent(side_.side);
  if (atOnce) {
    jumpTo(percent);
  } else {
    // The bar's present percent is where the effect starts and the battle's is where it ends. The
    // number below changes at once and doesn't wait for the effect.
    side_.view.getBatEffcNode().playHPBackEffc(side_.side, hp_.getPercent(), percent);
  }
  number_.setString(engine::formatText("%d/%d", battle.getCurHP(side_.side), side_.getTeam().max_hp));
}

void BattleBars::jumpTo(double percent) {
  hp_.setPercent(static_cast<float>(percent));
  back_.setPercent(static_cast<float>(percent));
  onHPBarPercentChange(percent);
}

void BattleBars::onHPBarPercentChange(double percent) {
  // At 25 percent of a bar 200 wide, the mark stands at 50. It has to be moved whenever the bar's
  // percent changes, as it doesn't follow by itself.
  mark_.setPositionX(static_cast<float>(percent) / 100 * hp_.getContentWidth());
}

/// Only the bar starts at nothing: buffs of the first round may change the HP itself meanwhile.
void BattleBars::runHPBarZeroToFull(const engine::Callback& filled) {
  constexpr double kUntilItRises = 0.1;
  constexpr double kUntilItIsFull = 1.1;
  back_.setVisible(false);
  jumpTo(0);
  // Both waits count from this call, so the bar has one second between its rise at 0.1 and the
  // finish at 1.1.
  side_.view.wait(kUntilItRises, {this, [this] {
                                    mark_.setVisible(true);
                                    refreshHP();
                                  }});
  // The callback is captured by value, because it is called long after this method has returned.
  const auto finish = [this, filled] {
    BattleActor::playEffect(hp_, "battle/modeleff/hp_hightlight/skeleton", middleOf(hp_));
    refreshFury();
    back_.setVisible(true);
    filled();
  };
  side_.view.wait(kUntilItIsFull, {this, finish});
}

// --- fury ---

void BattleBars::initFury() {
  Widget& area = engine::get<Widget>(side_.fury, "img");
  const auto water = std::make_shared<BattleActor>("battle/modeleff/fabao_water/skeleton",
                                                   BattleActor::Params{.ani = "animation"});
  // At height 0 the water stands for no fury; refreshFury raises it from there.
  water->setPosition({area.getContentWidth() / 2, 0});
  area.addChild(water, 1);
  water_ = water.get();
  clipNode(area, side_.fury, "battle/uires/board_fabao_clip.png", {.stencilScale = 0.9F});
  engine::get<Widget>(side_.fury, "panbg").setZOrder(-100);
}

void BattleBars::refreshFury() {
  constexpr double kRise = 1;
  constexpr double kUntilItGlows = 0.2;
  constexpr const char* kEffects = "gameres/talisman/skilleffect/";
  const auto share = static_cast<float>(Game->battleCom->getBattleDB().getFuryPercent(side_.side));
  const Vec2 middle = middleOf(side_.fury);
  if (water_) {
    const float height = water_->getParent()->getContentHeight();
    // The height is that of the area which holds the water: half the fury in an area 120 high
    // moves it to 60. The target is absolute, so repeated refreshes don't add up.
    water_->runAction(action::moveTo(kRise, {water_->getPositionX(), share * height}));
  }
  // The glow lasts as long as the fury is full and goes when it falls below. The burst that
  // follows plays at each refresh with full fury, while a new glow is added only when there is
  // none.
  if (share < 1 && glow_) glow_->removeSelf();
  if (share >= 1) {
    BattleActor::playEffect(side_.fury, kEffects + std::string("talisman_man/skeleton"), middle, "animation",
                            3);
  }
  if (share >= 1 && !glow_) {
    const auto glow = std::make_shared<BattleActor>(kEffects + std::string("talisman_man_dai/skeleton"),
                                                    BattleActor::Params{.ani = "animation"});
    glow->setPosition(middle);
    // Hidden at first, so that the burst is seen for 0.2 seconds before the glow joins it.
    glow->setVisible(false);
    side_.fury.addChild(glow, 2);
    glow->runSeq({action::delay(kUntilItGlows), action::show()});
    glow_ = glow.get();
  }
  // Plays at any refresh with some fury, also when it is full or hasn't grown.
  if (share > 0) {
    BattleActor::playEffect(side_.fury, kEffects + std::string("talisman_zhang/skeleton"), middle,
                            "animation", 2);
  }
}

// --- who attacks first ---

void BattleBars::setAtkSpeed(std::int64_t value) {
  constexpr double kBeat = 0.1;
  constexpr float kLarge = 1.2F;
  firstAttack_.setString(std::to_string(value));
  // Swells to 1.2 and returns to 1, which takes 0.2 seconds; the new number is there from the
  // start.
  firstAttack_.runSeq({action::scaleTo(kBeat, kLarge), action::scaleTo(kBeat, 1)});
}
