/*
 * Plays a gain of experience: pearls scatter from a point, fly to the bar or to a given place, and
 * the bar fills if that is asked for. The fill runs on its own delay and does not wait for the
 * pearls to land. Pearls come from a pool and return to it after their last animation. The
 * experience last drawn is remembered, to tell whether there is anything new and where the count
 * starts.
 */
#include "ui/role/DhAddExpEffectCtrl.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/widgets/LoadingBar.h"
#include "ui/common/GainFlight.h"
#include "ui/common/Spine.h"
#include "ui/role/PlayerDB.h"

namespace action = engine::action;
using engine::Vec2;

DhAddExpEffectCtrl::DhAddExpEffectCtrl(engine::Node& layer, engine::LoadingBar& bar, engine::Widget& glow,
                                       std::string effect)
    : layer_(layer),
      bar_(bar),
      glow_(glow),
      effect_(std::move(effect)),
      shownExp_(Game->playerDB->getDHExp()) {
  constexpr int kPearls = 10;
  // A pearl that could not be made goes in as null; fly() checks for that after taking it out.
  for (int i = 0; i < kPearls; ++i) idlePearls_.push_back(makePearl());
}

void DhAddExpEffectCtrl::showGetDhExpAnim(const Gain& gain) {
  // Only a fill moves shownExp_ on, so a flight without fProgress leaves the gain still to be
  // shown.
  if (Game->playerDB->getDHExp() == shownExp_ && !gain.bNotCheckLastDh) return;
  // A bar 200 wide at 40 percent ends at x = 80. The point goes through world coordinates because
  // the pearls are children of the layer.
  const Vec2 fillEnd{bar_.getContentWidth() * bar_.getPercent() / 100, bar_.getContentHeight() / 2};
  const Vec2 end = gain.endPos ? *gain.endPos : layer_.convertToNode(bar_.convertToWorld(fillEnd));
  const Vec2 start = layer_.convertToNode(gain.beWorldPos);
  // Counting from 1 makes the first pearl wait too: with the default 0.08 five pearls start at
  // 0.08 to 0.4 seconds.
  for (int i = 1; i <= gain.count; ++i) fly(i, start, end, gain);
  if (gain.fProgress) {
    layer_.doSthDelay({this, [this, tell = gain.fProCallBack] { fillBar(tell); }}, *gain.fProgress);
  }
}

std::shared_ptr<Spine> DhAddExpEffectCtrl::makePearl() {
  auto pearl = Spine::create("dh_collet", {.ani = ""});
  if (!pearl) return nullptr;
  pearl->setVisible(false);
  layer_.addChild(pearl);
  return pearl;
}

void DhAddExpEffectCtrl::fly(int index, Vec2 start, Vec2 end, const Gain& gain) {
  constexpr int kPulses = 10;
  std::shared_ptr<Spine> pearl;
  if (idlePearls_.empty()) {
    pearl = makePearl();
  } else {
    pearl = idlePearls_.back();
    idlePearls_.pop_back();
  }
  if (!pearl) return;

  const auto random = [](int most) { return static_cast<float>(engine::randomSource().whole(-most, most)); };
  const Vec2 from = start + Vec2{random(5) * gain.fRandPosX, random(10)};
  const Vec2 scattered = from + scatterOf(index) + Vec2{0, gain.fOffSetY};
  const auto rest = [this, pearl = pearl.get()] {
    // The pulses take 10 * 0.24 = 2.4 seconds and can outlast the flight, so they are stopped
    // before the pearl goes back to the pool.
    pearl->stopAllActions();
    pearl->setVisible(false);
    idlePearls_.push_back(std::static_pointer_cast<Spine>(pearl->shared_from_this()));
  };
  const auto arrive = [this, rest, pearl = pearl.get()] {
    pearl->playAnimationOnce("shouji", false, {this, rest});
  };
  // A pooled pearl still has the place, scale and animation of its last flight, so all are set
  // anew.
  pearl->stopAllActions();
  pearl->setPosition(from);
  pearl->setScale(0.6F);
  pearl->setVisible(false);
  pearl->changeAnimation("animation");
  pearl->runSeq({
      action::delay(index * gain.fDelayTime),
      action::show(),
      action::together({action::moveTo(gain.firstShowTime, scattered), action::scaleTo(0.1, 0.8F)}),
      action::together({
          action::sequence({action::delay(gain.fStayTime), action::moveTo(gain.fFlyTime, end),
                            action::call({this, arrive})}),
          action::repeat(kPulses,
                         action::sequence({action::scaleTo(0.12, 0.7F), action::scaleTo(0.12, 1.0F)})),
      }),
  });
}

void DhAddExpEffectCtrl::fillBar(const engine::Handler<void(const Progress&)>& tell) {
  constexpr double kSeconds = 0.2;
  const auto [done, span] = Game->playerDB->getCurDhExpProgress();
  // The first case also catches a span of 0, which would divide by zero. With 30 of 120 done the
  // target is 25.
  const float target = done >= span ? 100 : 100 * static_cast<float>(done) / static_cast<float>(span);
  const std::int64_t threshold = DhRank::getDHExpLimit(Game->playerDB->getCurDHId());
  const std::int64_t before = shownExp_;

  if (!flash_ && (flash_ = Spine::create(effect_, {.ani = ""}))) {
    glow_.addChild(flash_);
    flash_->fixParentCenterPos();
  }
  if (flash_) flash_->playAnimationOnce("zhang");

  // Halfway from 20 to a target of 60 the bar stands at 40. The last step takes the exact target
  // and experience, so rounding leaves nothing behind.
  const auto step = [=, this, from = bar_.getPercent(), elapsed = 0.0](double dt) mutable {
    elapsed += dt;
    const double share = std::min(elapsed / kSeconds, 1.0);
    const std::int64_t exp = Game->playerDB->getDHExp();
    const bool isOver = share >= 1;
    const auto gained = static_cast<double>(std::max<std::int64_t>(exp - before, 0));
    shownExp_ = isOver ? exp : before + static_cast<std::int64_t>(gained * share);
    const float percent = isOver ? target : from + (target - from) * static_cast<float>(share);
    showPercent(percent);
    if (isOver) filling_.stop();
    tell({percent, shownExp_, threshold, isOver});
  };
  // A new fill takes over from a running one, starting at the percent and experience reached so
  // far.
  filling_.stop();
  filling_ = bar_.scheduleUpdate({this, step});
}

void DhAddExpEffectCtrl::showPercent(float percent) {
  bar_.setPercent(percent);
  glow_.setContentWidth(bar_.getContentWidth() * percent / 100);
}
