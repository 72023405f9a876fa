/*
 * Runs its scale actions on one panel, the middle of the battle screen, and shakes the root of the
 * view instead. The two zooms record in zoom_ the scale that a later pulse swells from and comes
 * back to.
 */
#include "plateform/battle/views/BattleCamera.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/ActionEx.h"
#include "plateform/battle/views/BattleView.h"

namespace action = engine::action;

BattleCamera::BattleCamera(BattleView& view)
    : view_(view), middle_(engine::get<engine::Widget>(view.getRoot(), "Panel_forclip/Panel_middle")) {}

void BattleCamera::appear() {
  constexpr double kSeconds = 0.7;
  middle_.setScale(0.8F);
  middle_.runAction(action::scaleTo(kSeconds, 1));
}

void BattleCamera::zoomIn(double seconds, float scale) {
  zoom_ = scale;
  middle_.runAction(action::scaleTo(seconds, scale));
}

void BattleCamera::zoomOut(double seconds, float scale) {
  zoom_ = 1;
  middle_.runAction(action::scaleTo(seconds, scale));
}

void BattleCamera::bigShake(const TimelineAct::Shake& shake) {
  view_.getRoot().runAction(
      ActionEx::createShake({.count = 9, .range = 30, .dur = 0.5, .dir = Dir::horizontal}));
  // The earlier pulse has to stop first, or two sequences would scale the same panel at once.
  if (pulse_) pulse_->stop();
  // With zoom_ at 1.3 and a shake.zoom of 0.1, the panel swells to 1.4 and returns to 1.3.
  pulse_ = action::sequence(
      {action::scaleTo(shake.seconds, zoom_ + shake.zoom), action::scaleTo(shake.seconds, zoom_)});
  middle_.runAction(pulse_);
}

void BattleCamera::shake() {
  view_.getRoot().runAction(ActionEx::createShake({.count = 9, .range = 6, .dur = 0.3}));
}
