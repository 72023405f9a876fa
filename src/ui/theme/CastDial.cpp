/*
 * Swings a pointer along a dial and scores its place against a random mark; `begin` must come
 * before a score is read, as it sets the mark, while the frame updates move the pointer from
 * construction on.
 */
#include "ui/theme/CastDial.h"

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "rules/Fishing.h"

using engine::get;
using engine::Widget;

CastDial::CastDial(Widget& dial) : dial_(dial), pointer_(fishing::kDial) {
  dial.scheduleUpdate({this, [this](double dt) { move(dt); }});
}

void CastDial::begin() {
  constexpr int kEdge = 5;
  // The mark stays 5 units clear of both ends.
  mark_ = static_cast<int>(engine::randomSource().whole(kEdge, fishing::kDial - kEdge));
  pointer_.begin();
  get<Widget>(dial_, "target").setPositionX(placeOf(mark_));
  // Shows the pointer at its new place without waiting for the next frame.
  move(0);
}

int CastDial::getScore() const { return fishing::castScore(pointer_.getPlace(), mark_); }

void CastDial::move(double dt) {
  constexpr double kSpeed = 30;  // units a second
  pointer_.move(dt * kSpeed);
  get<Widget>(dial_, "pointer").setPositionX(placeOf(pointer_.getPlace()));
}

float CastDial::placeOf(double units) const {
  return static_cast<float>(dial_.getContentWidth() * units / fishing::kDial);
}
