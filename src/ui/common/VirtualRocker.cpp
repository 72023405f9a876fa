/*
 * A joystick driven by one touch, from press to release. The press puts the hidden board under the
 * finger and starts a frame timer, a drag beyond a small threshold shows the board and stores the
 * knob's offset in `vec_`, and the timer passes that offset on in every frame, even while the
 * finger rests. Release hides the board and reports the last offset.
 */
#include "ui/common/VirtualRocker.h"

#include <cmath>
#include <numbers>

#include "engine/draw/Sprite.h"

using engine::Touch;
using engine::Vec2;

namespace {

std::shared_ptr<engine::Sprite> makePart(const std::string& path) {
  const auto part = std::make_shared<engine::Sprite>(path);
  part->setAnchorPoint({0.5F, 0.5F});
  return part;
}

}  // namespace

VirtualRocker::VirtualRocker(Hooks hooks)
    : hooks_(std::move(hooks)),
      board_(makePart("gameres/common/board_yg1.png")),
      knob_(makePart("gameres/common/board_yg3.png")),
      edge_(makePart("gameres/common/board_yg2.png")) {
  // The knob may go 70% of the way to the board's rim: a board 200 wide gives a radius of 70.
  constexpr float kReach = 0.7F;
  radius_ = kReach * board_->getContentWidth() / 2;
  addChild(board_);
  board_->addChild(knob_);
  board_->addChild(edge_);
  edge_->alignCenter();
  board_->setVisible(false);

  const auto begin = [this](const Touch& touch) {
    began(touch.position);
    return true;
  };
  const engine::Handler<void(const Touch&)> end(this, [this](const Touch&) { ended(); });
  setTouchListener({.began = {this, begin},
                    .moved = {this, [this](const Touch& touch) { rocked(touch); }},
                    .ended = end,
                    .cancelled = end,
                    .swallows = false});
}

void VirtualRocker::began(Vec2 start) {
  board_->setPosition(convertToNode(start));
  // Forgets the last drag, so that a mere tap is released without an offset.
  vec_.reset();
  rocking_.stop();
  rocking_ = scheduleUpdate({this, [this](double dt) {
                               if (vec_) hooks_.onRock(*vec_, dt);
                             }});
  hooks_.onRockBegan();
}

void VirtualRocker::rocked(const Touch& touch) {
  constexpr float kThreshold = 10;
  Vec2 offset = touch.position - touch.start;
  const float length = std::hypot(offset.x, offset.y);
  if (length <= kThreshold) return;
  const bool isAtEdge = length >= radius_;
  // Shortens the offset to the radius but keeps its direction: with radius 70, (140, 0) becomes
  // (70, 0).
  if (isAtEdge) offset = offset * (radius_ / length);
  board_->setVisible(true);
  knob_->alignCenter();
  knob_->moveVec2(offset);
  edge_->setVisible(isAtEdge);
  // With x before y the angle counts from the y axis: (0, 1) gives 0 degrees and (1, 0) gives 90.
  edge_->setRotation(std::atan2(offset.x, offset.y) * 180 / std::numbers::pi_v<float>);
  vec_ = offset;
}

void VirtualRocker::stopRocker() {
  board_->setVisible(false);
  rocking_.stop();
}

void VirtualRocker::ended() {
  stopRocker();
  hooks_.onRockerRelease(vec_);
}
