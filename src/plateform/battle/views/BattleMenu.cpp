/*
 * Connects the menu buttons to the battle's rules and applies the chosen speed. A choice passes
 * through chooseSpeed, which checks and stores it, and then setSpeed, which changes the engine's
 * clock, the HP bars and the button. The skip button asks the rules directly, while update counts
 * down to the time from which skipping is always allowed.
 */
#include "plateform/battle/views/BattleMenu.h"

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleEffc.h"
#include "plateform/battle/views/BattleView.h"
#include "ui/common/Spine.h"
#include "ui/common/WidgetList.h"

namespace action = engine::action;
using engine::Widget;

BattleMenu::BattleMenu(BattleView& view)
    : view_(view), skipCoolDown_(Game->battleCom->getRules().getSkipCoolDownTime()) {
  const auto switchComments = [this] { Game->battleCom->setIsOpenBarrage(btnBarrage_->isSelected(), true); };
  bindWidgetList(view.getRoot(),
                 {
                     {"Panel_forclip/Panel_menu", panel_menu_},
                     {"Panel_forclip/Panel_menu/btn_01", btnJiaSu_, {this, [this] { onSpeedTap(); }}},
                     {"Panel_forclip/Panel_menu/btn_02", btnTiaoGuo_, {this, [] { onTiaoGuo(); }}},
                     {"Panel_forclip/Panel_menu/btn_03", btnBarrage_, {this, switchComments}},
                 });
  panel_menu_->setVisible(false);
}

void BattleMenu::showPanelMenu() {
  constexpr double kSeconds = 0.15;
  if (!Game->battleCom->getOuterPauseBat()) panel_menu_->setVisible(true);
  // The panel slides by its own width even when it stays hidden, so it is already in place when
  // setPanelMenuVisible shows it later.
  panel_menu_->runAction(action::moveBy(kSeconds, {-panel_menu_->getContentWidth(), 0}, action::sineInOut));
}

void BattleMenu::setPanelMenuVisible(bool visible) { panel_menu_->setVisible(visible); }

// --- speed ---

void BattleMenu::initSpeed() {
  const BattleRules& rules = Game->battleCom->getRules();
  const double stored = rules.getStoredSpeed();
  // A stored 0 counts as no choice yet. SpeedUp is tried then, and chooseSpeed lowers it if the
  // player may not have it.
  chooseSpeed(stored == 0 ? BattleSpeed::SpeedUp : stored);
}

/// As far as the player may, and remembers it.
void BattleMenu::chooseSpeed(double speed) {
  BattleRules& rules = Game->battleCom->getRules();
  // A refused speed falls back to SpeedOri, not to the next lower one: refused triple speed gives
  // x1 here, not x2.
  const double allowed = rules.checkCanSpeedUp(speed) ? speed : BattleSpeed::SpeedOri;
  rules.storeSpeed(allowed);
  setSpeed(allowed);
}

void BattleMenu::onSpeedTap() {
  BattleRules& rules = Game->battleCom->getRules();
  // Taps go round from x1 to x2 to x3 and back to x1, as far as the rules allow. A speed outside
  // this round leads to SpeedOri.
  const double speed = BattleRules::getCurrentSpeed();
  const bool isDouble = speed == BattleSpeed::SpeedUp;
  if (speed == BattleSpeed::SpeedOri && rules.checkCanSpeedUp(BattleSpeed::SpeedUp, true)) {
    return chooseSpeed(BattleSpeed::SpeedUp);
  }
  if (isDouble && rules.checkCanSpeedUp(BattleSpeed::SpeedThree, true)) {
    return chooseSpeed(BattleSpeed::SpeedThree);
  }
  // The first refusal of triple speed only tells why; the next one leads back.
  const bool staysDouble = isDouble && rules.getSpeedThreeTipShowed();
  chooseSpeed(staysDouble ? BattleSpeed::SpeedUp : BattleSpeed::SpeedOri);
}

void BattleMenu::setSpeed(double speed) {
  engine::director().setTimeScale(speed);
  // The bars move by a step per update and not by elapsed time, so they have to be told the speed
  // separately.
  view_.getBatEffcNode().setBatSpeed(speed);
  // Slow motion has already taken effect here; only the button goes on showing the player's own
  // choice.
  if (speed == BattleSpeed::SpeedSlow) return;
  const bool isFast = speed > BattleSpeed::SpeedOri;
  btnJiaSu_->setSelected(isFast);
  engine::get<Widget>(*btnJiaSu_, "img").setVisible(!isFast);
  engine::get<Widget>(*btnJiaSu_, "imgHL").setVisible(isFast);
  const bool isTriple = speed == BattleSpeed::SpeedThree;
  engine::get<engine::Text>(*btnJiaSu_, "icon/txt").setString(isTriple ? "x3" : isFast ? "x2" : "x1");
}

// --- skipping ---

void BattleMenu::onTiaoGuo() {
  if (Game->battleCom->getRules().checkCanTiaoguo(true)) Game->battleCom->onGameFinish(0);
}

void BattleMenu::update(double dt) {
  if (skipCoolDown_ <= 0) return;
  // The frame time runs with the battle, so it is divided by the speed: at speed 2, a dt of 0.032
  // takes off 0.016.
  skipCoolDown_ -= dt / BattleRules::getCurrentSpeed();
  // Reached once, in the frame that uses up the rest; after that the check at the top returns
  // early.
  if (skipCoolDown_ <= 0) Game->battleCom->getRules().setAlwaysSkipBat(true);
}

void BattleMenu::playSkipBattleGuide() {
  constexpr const char* kGuide = "PASS_BATTLE_GUIDE";
  constexpr float kScale = 0.75F;
  // The name marks the guide, so a second call does not put another one on the button.
  if (btnTiaoGuo_->getChildByName(kGuide)) return;
  const auto guide = Spine::create("zhiyin", {.scale = kScale});
  if (!guide) return;
  guide->setName(kGuide);
  btnTiaoGuo_->addChild(guide);
  guide->alignCenter();
}

// --- comments ---

void BattleMenu::onBarrage(bool open) {
  btnBarrage_->setSelected(open);
  engine::get<Widget>(*btnBarrage_, "img").setVisible(!open);
}
