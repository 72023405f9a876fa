/*
 * Turns raw touches into the calls of `Acts`. `begin`, `move` and `end` keep `fingers_` up to
 * date, and the number of fingers in it decides what a movement means: one drags, two or more go
 * to `pinch`, which looks at the first two. A tap is only known when the finger lifts, so
 * `tapStart_` holds its point until then, or until something rules it out.
 */
#include "ui/slg/SlgMapTouch.h"

#include <algorithm>

using engine::Touch;
using engine::Vec2;

engine::TouchListener SlgMapTouch::listener() {
  const auto began = [this](const Touch& touch) {
    begin(touch);
    return true;
  };
  return {.began = {this, began},
          .ended = {this, [this](const Touch& touch) { end(touch, true); }},
          .cancelled = {this, [this](const Touch& touch) { end(touch, false); }},
          .allMoved = {this, [this](const engine::Touches& touches) { move(touches); }}};
}

void SlgMapTouch::begin(const Touch& touch) {
  fingers_.push_back(touch);
  // A new finger may change which distance counts, so the next `pinch` measures afresh and sends a
  // change of 0 instead of a jump.
  distance_.reset();
  isDragging_ = fingers_.size() == 1;
  tapStart_ = isDragging_ ? std::optional(touch.position) : std::nullopt;
  if (isDragging_) acts_.press(touch.position);
}

void SlgMapTouch::move(const engine::Touches& touches) {
  constexpr float kTap = 10;  // fingers never keep quite still
  Vec2 way;
  for (const Touch& touch : touches) {
    const auto finger = std::ranges::find(fingers_, touch.id, &Touch::id);
    if (finger == fingers_.end()) continue;
    way = touch.position - finger->position;
    *finger = touch;
  }
  // This waits until the loop has stored all new positions, as both fingers may have moved in one
  // event.
  if (fingers_.size() >= 2) return pinch();
  if (!isDragging_ || way == Vec2()) return;
  // Once reset, the tap stays off even if the finger comes back to its start. Shorter ways are
  // still dragged.
  if (tapStart_ && (fingers_.front().position - *tapStart_).length() > kTap) tapStart_.reset();
  acts_.drag(way);
}

void SlgMapTouch::pinch() {
  constexpr float kWayOfOne = 650;  // by so much the distance changes for a zoom of 1
  const Vec2 first = fingers_[0].position;
  const Vec2 second = fingers_[1].position;
  const float distance = (second - first).length();
  if (!distance_) {
    distance_ = distance;
    middle_ = (first + second) * 0.5F;
  }
  // If the distance grows from 200 to 265, the change is 65 / 650 = 0.1.
  acts_.pinch((distance - *distance_) / kWayOfOne, middle_);
  distance_ = distance;
}

void SlgMapTouch::end(const Touch& touch, bool mayTap) {
  if (std::erase_if(fingers_, [&touch](const Touch& held) { return held.id == touch.id; }) == 0) return;
  const std::optional<Vec2> tapStart = std::exchange(tapStart_, std::nullopt);
  distance_.reset();
  isDragging_ = false;  // of two fingers that had zoomed, the last one doesn't drag
  // After a zoom with two fingers this runs twice, once for each that lifts. It comes before a
  // tap.
  if (fingers_.size() < 2) acts_.release();
  if (mayTap && tapStart) acts_.tap(*tapStart);
}
