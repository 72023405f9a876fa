/*
 * Turns a touch on a card into a drag of the card's copy. `begin` notes the finger and clears what
 * the last touch left, `pick` then names the card, and `follow` makes the copy once `isDrag`
 * agrees. From there the copy goes with the finger until `drop` or a cancelled touch calls `end`.
 * A set `copy_` means that a drag is going on, and other fingers are ignored meanwhile.
 */
#include "ui/common/DragLayer.h"

#include <cmath>
#include <utility>

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/ScrollView.h"
#include "ui/common/GuideTarget.h"
#include "util/common_util/Nodes.h"

using engine::Touch;
using engine::Vec2;

DragLayer::DragLayer() {
  const auto began = [this](const Touch& touch) {
    // A second finger during a drag must not become `finger_`, or the copy would lose the one it
    // follows.
    if (!copy_) begin(touch);
    return true;
  };
  setTouchListener({.began = {this, began},
                    .moved = {this, [this](const Touch& touch) { follow(touch); }},
                    .ended = {this, [this](const Touch& touch) { drop(touch); }},
                    .cancelled = {this,
                                  [this](const Touch& touch) {
                                    if (touch.id == finger_) end();
                                  }},
                    .swallows = false});
}

void DragLayer::begin(const Touch& touch) {
  end();
  finger_ = touch.id;
  since_ = engine::deviceClock().steady();
}

/// The touch has come to the layer first.
void DragLayer::pick(engine::Node& place, Card card) {
  if (copy_) return;
  card_ = std::move(card);
  origin_ = common_util::worldMiddleOf(place);
  list_ = isInScvAndGet(place);
}

/// A finger that swipes along a list scrolls it. To drag a card from there, it rests on it for a moment or
/// begins sideways. The mouse has its wheel for lists.
bool DragLayer::isDrag(const Touch& touch) const {
  constexpr float kTremble = 6;
  constexpr double kRest = 0.12;
  const Vec2 way = touch.position - touch.start;
  if (!card_.copy || way.length() < kTremble) return false;
  // A list whose content fits has nothing to scroll, so there any move past the tremble drags. In
  // a longer one, 10 across and 4 up drags at once, while 4 across and 10 up needs 0.12 seconds
  // since the touch began.
  const bool scrolls = list_ && list_->getInnerSize().height > list_->getContentHeight();
  return !scrolls || touch.isMouse() || std::abs(way.x) > std::abs(way.y) ||
         engine::deviceClock().steady() - since_ > kRest;
}

void DragLayer::follow(const Touch& touch) {
  constexpr Vec2 kLift{0, 10};
  if (touch.id != finger_) return;
  place_ = touch.position;
  if (copy_) return copy_->setPosition(convertToNode(touch.position));
  if (!isDrag(touch)) return;
  copy_ = card_.copy();
  if (!copy_) return;
  addChild(copy_);
  // It first shows a little above the card's middle; the next move brings it to the finger.
  copy_->setPosition(convertToNode(origin_) + kLift);
  engine::touches().takeOver(touch.id, *this);
  if (card_.staysInList) scrolling_ = schedule({this, [this](double dt) { scrollList(dt); }}, 0);
}

void DragLayer::scrollList(double dt) {
  constexpr float kEdge = 56;
  constexpr float kSpeed = 480;
  if (!copy_ || !list_) return;
  const float height = list_->convertToNode(place_).y;
  // The way depends on the time passed, not on the number of frames: 1/60 of a second moves the
  // list by 8.
  const float way = static_cast<float>(dt) * kSpeed;
  if (height < kEdge) list_->jumpTo(list_->getOffset() + Vec2{0, way});
  if (height > list_->getContentHeight() - kEdge) list_->jumpTo(list_->getOffset() - Vec2{0, way});
}

void DragLayer::drop(const Touch& touch) {
  constexpr float kTap = 32;
  if (touch.id != finger_) return;
  const bool isDragged = copy_ != nullptr;
  // `end` empties `card_`, so the card is kept here for its handlers. `list_` outlives `end` and
  // can still be asked below.
  const Card card = card_;
  end();
  if (!isDragged) return;
  const Vec2 way = touch.position - touch.start;
  if (card.tap && std::abs(way.x) < kTap && std::abs(way.y) < kTap) return card.tap();
  // Beyond its edges the list goes on, out of the player's view.
  if (card.staysInList && list_ && !list_->contains(touch.position)) return;
  card.drop(touch.position);
}

void DragLayer::end() {
  if (copy_) copy_->removeSelf();
  copy_.reset();
  card_ = {};
  scrolling_.stop();
}
