/*
 * Shows a figure or an effect and turns what happens to it into animations, colours and actions. A
 * timer that starts in onEnter updates the brightness and sends a dodging figure home.
 * usualOpacity_ and shadowOpacity_ keep the values to which onAppear returns, so a half
 * transparent figure reappears half transparent. While isFrozen_ is set, the figure's own actions
 * are paused and fades are applied at once.
 */
#include "plateform/battle/views/BattleActor.h"

#include "GameClass.h"
#include "engine/anim/Skeleton.h"
#include "engine/draw/Sprite.h"
#include "framework/Display.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/models/TurnReplay.h"

namespace action = engine::action;
using engine::Vec2;

namespace {

constexpr const char* kIce = "bodyeff_3";

ActorParams asBattleActor(ActorParams params) {
  params.isBattleActor = true;
  return params;
}

}  // namespace

// With the display's centre at (360, 640), the frame is shifted by (40, 72), so its corner (0, 0)
// lies at (40, 72).
Vec2 placeOnScreen(Vec2 place) {
  return place + display().center() - Vec2{kDesignSize.width / 2, kDesignSize.height / 2};
}

// params is copied for the base class, not moved, so its scale can still be read here.
BattleActor::BattleActor(std::string file, Params params)
    : Actor(std::move(file), asBattleActor(params)), size_(params.scale) {}

std::shared_ptr<BattleActor> BattleActor::playEffect(engine::Node& parent, const std::string& file,
                                                     Vec2 place, const std::string& animation, int z) {
  const auto effect = std::make_shared<BattleActor>(file, Params{.ani = animation, .isLoop = false});
  effect->setPosition(place);
  parent.addChild(effect, z);
  // The callback holds a plain pointer: a shared one would let the effect own itself through its
  // own callback. The parent keeps it alive until it removes itself.
  effect->playSeq({animation}, {effect.get(), [actor = effect.get()] { actor->removeSelf(); }});
  return effect;
}

void BattleActor::onEnter() {
  constexpr double kTick = 0.1;
  // A figure can enter a scene more than once; stopping the former timer keeps a single tick
  // running.
  tick_.stop();
  tick_ = schedule({this, [this](double dt) { tick(dt); }}, kTick);
}

void BattleActor::tick(double dt) {
  if (look().isBrighting()) look().updateBright();
  if (dodgeTimeLeft_ <= 0) return;
  dodgeTimeLeft_ -= dt;
  // The way back starts on a tick, so its moment is exact to about 0.1 seconds. Taking return_ out
  // leaves nothing to be run a second time.
  if (dodgeTimeLeft_ <= 0) runAction(std::exchange(return_, {}));
}

// --- what happens to a figure ---

void BattleActor::onHurt(const HurtLook& hurt) {
  constexpr double kSlow = 0.25;
  constexpr float kShake = 36;
  constexpr double kStep = 0.1;
  const TurnReplay* replay = Game->battleCom->getReplay();
  // Without a replay the figure is hurt at normal speed. On the last blow the animation is slowed
  // to a quarter and, unlike with playOnce, no idle follows.
  if (hurt.isActing && replay && replay->getIsLastAtk()) {
    if (getSkeleton()) getSkeleton()->setTimeScale(kSlow);
    changeAnimation("hurt", false, {}, true);
  } else if (hurt.isActing) {
    playOnce("hurt");
  }
  const auto part = [](std::uint8_t value) { return static_cast<float>(value) / 255; };
  look().setBrightColor({part(hurt.color.r), part(hurt.color.g), part(hurt.color.b), hurt.strength});
  // The steps of 36, -72 and 36 add up to zero, so the figure ends where it began after 0.4
  // seconds.
  runSeq({action::moveBy(kStep, {kShake, 0}), action::moveBy(2 * kStep, {-2 * kShake, 0}),
          action::moveBy(kStep, {kShake, 0})});
}

void BattleActor::fade(double seconds, int opacity) {
  // A paused figure runs no actions, so a fade would stay stuck until it thaws.
  if (isFrozen_) return setOpacity(opacity);
  doActOpacity(seconds, opacity);
}

void BattleActor::onAppear(double seconds) {
  // Needed after leave() with comesBack, which ends by hiding the figure.
  setVisible(true);
  setOpacity(0);
  fade(seconds, usualOpacity_);
  if (shadow_) shadow_->setOpacity(0);
  fadeShadow(seconds, shadowOpacity_);
  playAround("battle/modeleff/appear/skeleton");
}

void BattleActor::onDisappear() {
  constexpr float kSmall = 0.5F;
  fade(BatActorVar::DisappearTime, 0);
  fadeShadow(BatActorVar::DisappearTime, 0);
  // The full scale is restored at the end, so that a figure that comes back isn't half as large.
  runSeq({action::scaleTo(BatActorVar::DisappearTime, kSmall), action::scaleTo(0, 1)});
}

void BattleActor::leave(double delay, bool comesBack) {
  runSeq({action::delay(delay), action::call({this, [this] { onDisappear(); }}),
          action::delay(BatActorVar::DisappearTime), comesBack ? action::hide() : action::removeSelf()});
}

void BattleActor::onDie() {
  constexpr double kUntilEnd = 0.5;
  fade(BatActorVar::DisappearTime, 0);
  fadeShadow(BatActorVar::DisappearTime, 0);
  playAround("battle/modeleff/die/skeleton");
  Game->getNowScenceObj()->doSthDelay({Game->battleCom, [] { Game->battleCom->onGameFinish(); }}, kUntilEnd);
}

void BattleActor::dodge(Vec2 home, Vec2 offset, float awayScale, float homeScale) {
  constexpr double kAway = 0.6;
  constexpr double kMove = 0.3;
  const auto move = [](Vec2 to, float scale) {
    const action::Ease ease = action::easeIn(0.3F);
    return action::together({action::moveTo(kMove, to, ease), action::scaleTo(kMove, scale)});
  };
  // A dodge during another one only renews the time and the way back. If it comes after 0.4
  // seconds, the figure turns home after about 1.0 instead of 0.6. Both moves go to fixed places,
  // so repeated dodges don't add up.
  const bool isAway = dodgeTimeLeft_ > 0;
  dodgeTimeLeft_ = kAway;
  return_ = move(home, homeScale);
  if (!isAway) runAction(move(home + offset, awayScale));
}

void BattleActor::setNihility(bool on, double seconds) {
  constexpr int kHalf = 125;
  usualOpacity_ = on ? kHalf : 255;
  // The given seconds count for turning it on; turning it off takes half a second.
  fade(on ? seconds : 0.5, usualOpacity_);
}

void BattleActor::setBehind(bool on) {
  constexpr int kFaint = 64;
  runAction(action::fadeTo(0.2, on ? kFaint : 255));
}

void BattleActor::setFreeze(bool on) {
  isFrozen_ = on;
  // Done in both cases: a thaw needs it gone, and a second freeze would otherwise leave two of
  // them.
  if (engine::Node* ice = getChildByName(kIce)) ice->removeSelf();
  if (!on) {
    look().setFreeze({});
    return resume();
  }
  look().setFreeze(BrightColor{40 / 255.0F, 168 / 255.0F, 215 / 255.0F, 1});
  const auto ice =
      std::make_shared<BattleActor>("battle/skill/b2002/body/skeleton", Params{.ani = "animation_foot"});
  ice->setName(kIce);
  surround(ice, -1);
  pause();
}

// --- its shadow ---

void BattleActor::addActorShadow(float scale, const ModelLayout* layout) {
  if (shadow_) shadow_->removeSelf();
  const ModelLayout at = layout ? *layout : ModelLayout();
  const auto shadow = std::make_shared<engine::Sprite>("gameres/common/other_footshadow.png");
  shadow->setAnchorPoint({0.5F, 0.65F});
  shadow->setScale(scale * at.EM_shadow_x, scale * at.EM_shadow_y);
  // Kept for onAppear, which fades the shadow back to it. A value of 0.5 gives 127, as the
  // fraction is cut off.
  shadowOpacity_ = static_cast<int>(255 * at.EM_pos_black);
  shadow->setOpacity(shadowOpacity_);
  shadow->setPosition(getFeet() + at.EM_shadow_pos);
  addChild(shadow, -2);
  shadow_ = shadow.get();
}

void BattleActor::fadeShadow(double seconds, int opacity) {
  if (shadow_) shadow_->runAction(action::fadeTo(seconds, opacity));
}

// --- effects ---

void BattleActor::surround(const std::shared_ptr<BattleActor>& effect, int z) {
  effect->setScale(size_);
  effect->setPosition(getFeet());
  addChild(effect, z);
}

void BattleActor::playAround(const std::string& file) { playEffect(*this, file, getFeet())->setScale(size_); }

void BattleActor::setPosFromEditor(Vec2 place) {
  // The place is first moved onto the screen and then into the parent's coordinates, so without a
  // parent nothing happens.
  if (getParent()) setPosition(getParent()->convertToNode(placeOnScreen(place)));
}
