/*
 * Lets a circle grow towards its border and measures how near it is when it is stopped. begin()
 * starts the growth, and watch() follows it in every frame, colouring it by band and calling
 * onPassed_ once the border is crossed. After stop() the circle keeps its size until fade() or
 * hide() takes it away.
 */
#include "ui/theme/PullCircle.h"

#include <cmath>
#include <utility>

#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"

using engine::get;
using engine::Widget;
namespace action = engine::action;

namespace {

constexpr float kBorder = 1;

}  // namespace

PullCircle::PullCircle(Widget& panel, engine::Callback onPassed)
    : panel_(panel), circle_(get<Widget>(panel, "panCircle")), onPassed_(std::move(onPassed)) {
  panel.scheduleUpdate({this, [this](double) { watch(); }});
  hide();
}

void PullCircle::begin() {
  constexpr double kSeconds = 2;
  constexpr float kGreatest = 1.2F;
  panel_.setVisible(true);
  isGrowing_ = true;
  // A fade() still running would otherwise hide the panel in the middle of the new round; the
  // opacity is restored because that fade lowers it.
  circle_.stopAllActions();
  circle_.setOpacity(255);
  circle_.setScale(0);
  // The goal must lie beyond kBorder, or watch() would never see the circle pass.
  circle_.runAction(action::scaleTo(kSeconds, kGreatest));
  showBand(0);
}

int PullCircle::stop() {
  isGrowing_ = false;
  circle_.stopAllActions();
  // A scale of 0.874 gives 87.
  return static_cast<int>(std::lround(circle_.getScaleX() / kBorder * 100));
}

void PullCircle::fade() {
  constexpr double kPulse = 0.08;
  constexpr double kFade = 0.4;
  const float size = circle_.getScaleX();
  std::vector<engine::ActionPtr> pulses;
  // The factors apply to the size at the start, not to the previous pulse: from 0.9 it goes to
  // 0.99, 0.81, 0.99, 0.81 and back to 0.9. A pulse beyond the border doesn't count as passing, as
  // watch() rests after stop().
  for (const float factor : {1.1F, 0.9F, 1.1F, 0.9F, 1.0F}) {
    pulses.push_back(action::scaleTo(kPulse, size * factor));
  }
  pulses.push_back(action::fadeOut(kFade));
  pulses.push_back(action::call({this, [this] { hide(); }}));
  circle_.runSeq(std::move(pulses));
}

void PullCircle::hide() {
  isGrowing_ = false;
  circle_.stopAllActions();
  panel_.setVisible(false);
}

void PullCircle::watch() {
  if (!isGrowing_) return;
  const float size = circle_.getScaleX();
  showBand(size);
  if (size <= kBorder) return;
  // Stopping first makes sure that onPassed_ is called once per round, and leaves it free to begin
  // or hide the circle.
  stop();
  onPassed_();
}

void PullCircle::showBand(float size) {
  constexpr float kNear = 0.8F;
  // Up to 0.8 it is band 1, from 0.8 up to and including the border band 2, beyond it band 3.
  const int band = size > kBorder ? 3 : size >= kNear ? 2 : 1;
  for (int each = 1; each <= 3; ++each) {
    get<Widget>(circle_, engine::formatText("img%d", each)).setVisible(each == band);
  }
}
