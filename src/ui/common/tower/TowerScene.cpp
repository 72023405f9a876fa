/*
 * Plays the climb between two storeys as a chain of timed actions and effects. climb() starts two
 * strands at once: the monster fades and the player steps forward, while the end of the death
 * effect opens the portal, then scrolls the background and finally reports the arrival. Only the
 * second strand ends the climb, and isClimbing_ stays true until then.
 */
#include "ui/common/tower/TowerScene.h"

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/Actor.h"
#include "ui/common/PlayEffect.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/role/PlayerDB.h"

namespace action = engine::action;
using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

std::shared_ptr<Actor> addFigure(Widget& place, const std::string& figure, float scale) {
  const auto actor = std::make_shared<Actor>(figure, Actor::Params{.ani = "idle", .scale = scale});
  place.addChild(actor);
  return actor;
}

}  // namespace

// home_ is read from rolePlace_, so it must stay declared after it, and it holds the layout's
// position before any climb has moved the player. Both player figures share that place, and
// showFront() lets one of them show at a time.
TowerScene::TowerScene(Widget& root)
    : background_(get<Widget>(root, "panBg")),
      monsterPlace_(get<Widget>(root, "panFigures/panMonster")),
      death_(get<Widget>(root, "panFigures/panDeath")),
      light_(get<Widget>(root, "panFigures/panLight")),
      portal_(get<Widget>(root, "panFigures/panPortal")),
      rolePlace_(get<Widget>(root, "panFigures/panRole")),
      clouds_(get<Widget>(root, "panBg/panClouds")),
      home_(rolePlace_.getPosition()) {
  constexpr float kRole = 0.28F;
  role_ = addFigure(rolePlace_, GhostDupDB::getRoleSpinePath(), kRole);
  front_ = addFigure(rolePlace_, PlayerDB::getMoveFigureSpine(), kRole);
  showFront(false);
}

void TowerScene::showMonster(const std::string& figure) {
  constexpr float kMonster = 0.4F;
  // The old figure has to leave first, or both would stand in panSpine. The new one also starts
  // without the fade that fall() ran on the old.
  if (monster_) monster_->removeSelf();
  monster_ = addFigure(get<Widget>(monsterPlace_, "panSpine"), figure, kMonster);
}

void TowerScene::showFront(bool isFront) {
  role_->setVisible(!isFront);
  front_->setVisible(isFront);
}

// Needs an earlier showMonster(), because fall() uses monster_ unchecked. The callbacks are stored
// since they run long after this call has returned.
void TowerScene::climb(const engine::Callback& onFallen, const engine::Callback& onArrived) {
  constexpr float kDeath = 0.7F;
  isClimbing_ = true;
  onFallen_ = onFallen;
  onArrived_ = onArrived;
  playEffect(death_, "die", {.scale = kDeath}, {this, [this] { carry(); }});
  fall();
}

/// The monster fades, and the player steps to where it stood.
void TowerScene::fall() {
  constexpr double kUntilFaded = 0.5;
  constexpr double kStep = 1;
  const auto stepForward = [this] {
    // Hidden before onFallen_ runs, so the next monster can be put here unseen; arrive() shows the
    // place again.
    monsterPlace_.setVisible(false);
    onFallen_();
    // Both places are children of panFigures, so the position of one can serve as the target of
    // the other.
    rolePlace_.runAction(action::sequence({action::moveTo(kStep, monsterPlace_.getPosition()),
                                           action::call({this, [this] { showFront(true); }})}));
  };
  monster_->runAction(action::sequence(
      {action::delay(kUntilFaded), action::fadeOut(kUntilFaded), action::call({this, stepForward})}));
}

void TowerScene::carry() {
  const auto rise = [this] {
    light_.setVisible(true);
    scroll();
    playEffect(portal_, "yaota_chuansong", {.ani = "animation2"});
  };
  playEffect(portal_, "yaota_chuansong", {.ani = "animation"}, {this, rise});
}

/// The storey above comes down, with clouds where it meets this one.
void TowerScene::scroll() {
  constexpr double kRise = 1;
  constexpr double kScroll = 0.7;
  constexpr double kUntilSettled = 0.1;
  constexpr double kUntilLanding = 1.3;
  constexpr double kLanding = 0.8;
  constexpr float kBelow = -200;

  // Kept so that settle can put the background back after it has moved down by half its height; a
  // height of 2000 gives a move of 1000. settle comes after 1 + 0.7 + 0.1 = 1.8 seconds.
  const Vec2 ground = background_.getPosition();
  const auto settle = [this, ground] {
    background_.setPosition(ground);
    clouds_.setVisible(false);
    arrive();
  };
  background_.runAction(action::sequence({action::delay(kRise),
                                          action::moveBy(kScroll, {0, -background_.getContentHeight() / 2}),
                                          action::delay(kUntilSettled), action::call({this, settle})}));

  clouds_.setVisible(true);
  clouds_.setOpacity(0);
  // The fade lasts as long as the delay before the scroll, so the clouds are fully there when the
  // background starts to move.
  clouds_.runAction(action::fadeIn(kRise));

  // Runs after 1.3 seconds, while the background moves from 1.0 to 1.7. It swaps the figures and
  // puts the player 200 below home_, from where he rises into place.
  const auto land = [this] {
    light_.setVisible(false);
    showFront(false);
    rolePlace_.setPosition(home_ + Vec2{0, kBelow});
  };
  rolePlace_.runAction(action::sequence(
      {action::delay(kUntilLanding), action::call({this, land}), action::moveTo(kLanding, home_)}));
}

void TowerScene::arrive() {
  // Must be cleared before onArrived_ runs: the tower's screen calls catchUp() from there, which
  // returns at once during a climb.
  isClimbing_ = false;
  monsterPlace_.setVisible(true);
  onArrived_();
}
