/*
 * Draws one guide step over the game and notices when the player has done it. OperateExecutor
 * calls focusWidget in each frame while a step shows; a new step first passes through begin, and
 * then point or light lays the parts out around the widget's present place. Touches come in by two
 * ways, onTap for dimmed steps and onTouched for pointer steps, and both end in goOn, which asks
 * the executor for the next step.
 */
#include "ui/guide/operate/GuideMask.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "GameClass.h"
#include "config/GuideConfig.h"
#include "engine/core/Clock.h"
#include "engine/draw/ClippingNode.h"
#include "engine/draw/ColorLayer.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "util/common_util/Nodes.h"
#include "util/common_util/Sound.h"

using engine::Rect;
using engine::Size;
using engine::Vec2;

namespace {

constexpr int kPointer = 1;  // the kind of step; on all others a tap goes on
constexpr int kDim = 153;

/// Where a node lies in the space of another.
Rect areaIn(const engine::Node& space, const engine::Node& node) {
  // Two opposite corners are converted, so the scale of the parents is counted: a node 100 wide in
  // a parent scaled to 0.5 comes out 50 wide. Rotation isn't allowed for.
  const Size size = node.getContentSize();
  const Vec2 low = space.convertToNode(node.convertToWorld({0, 0}));
  const Vec2 high = space.convertToNode(node.convertToWorld({size.width, size.height}));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// As near to the place as keeps something of that size on the screen.
Vec2 keepOnScreen(Vec2 place, Size size) {
  constexpr float kMargin = 12;
  // The place is the middle of the thing, so half its size and the margin must fit on either side.
  // Something 200 wide on a screen of 1000 stays between 112 and 888. If it is too large for the
  // screen, the upper bound is raised to the lower one, as std::clamp needs them in order.
  const Vec2 room{size.width / 2 + kMargin, size.height / 2 + kMargin};
  const Size screen = display().size;
  return {std::clamp(place.x, room.x, std::max(room.x, screen.width - room.x)),
          std::clamp(place.y, room.y, std::max(room.y, screen.height - room.y))};
}

/// Above or below the widget, on the side where the place is, if it would cover it there.
Vec2 keepOff(const Rect& widget, Vec2 place, Size size) {
  constexpr float kGap = 8;
  const Vec2 middle{widget.x + widget.width / 2, widget.y + widget.height / 2};
  // The distance between the middles at which the two just clear each other. For a widget 100 high
  // and a board 60 high it is 88, so a board 20 below the middle moves to 88 below.
  const float away = (widget.height + size.height) / 2 + kGap;
  const bool isBeside = std::abs(place.x - middle.x) >= (widget.width + size.width) / 2;
  if (isBeside || std::abs(place.y - middle.y) >= away) return place;
  return {place.x, place.y < middle.y ? middle.y - away : middle.y + away};
}

}  // namespace

GuideMask::GuideMask() : UIer("GuideMask", Game->opCom) {
  loadFullCsb("ui/guide/guideView.csb");
  bindWidgetList(*root_, {
                             {"panel", panel_, {this, [this] { onTap(); }}},
                             {"panel/pan", pan_},
                             {"panel/pan/dir", dir_},
                             {"panel/pan/board", board_},
                             {"panel/pan/txt", txt_},
                             {"window", window_},
                             {"bubble", bubble_},
                             {"bubble/top", top_},
                             {"bubble/bottom", bottom_},
                             {"bubble/txt", words_},
                         });
  constexpr float kCorner = 24;
  hole_ = std::make_shared<engine::Panel>();
  // Anchored in its middle, because light positions it by the widget's middle.
  hole_->setAnchorPoint({0.5F, 0.5F});
  hole_->setBackgroundPicture("gameres/common/test.png", {kCorner, kCorner, kCorner, kCorner});
  dim_ = std::make_shared<engine::ClippingNode>(hole_, true);
  dim_->addChild(std::make_shared<engine::ColorLayer>(engine::Color{0, 0, 0}, kDim, display().size));
  // Behind the layout, so that the window's frame and the bubble aren't dimmed.
  addChild(dim_, -1);
  // Remembers where the widget is, for onTouched to tell a tap from a drag. The touch isn't
  // swallowed, so the widget gets it as well.
  const auto onTouchBegan = [this](const engine::Touch&) {
    if (widget_) touchedAt_ = widget_->getWorldPosition();
    return true;
  };
  setTouchListener({.began = {this, onTouchBegan},
                    .ended = {this, [this](const engine::Touch& touch) { onTouched(touch); }},
                    .swallows = false});
}

void GuideMask::focusWidget(const GuideConfigRow& step, engine::Node& widget) {
  // Pages lie anywhere on the screen, and the mask always fills it.
  if (getParent()) setPosition(getParent()->convertToNode({0, 0}));
  widget_ = &widget;
  // Measured after the mask has been moved, since the area is in the mask's own space.
  const Rect area = areaIn(*this, widget);
  const bool isPointer = step.type == kPointer;
  pan_->setVisible(isPointer);
  for (engine::Node* node :
       {dim_.get(), static_cast<engine::Node*>(window_.get()), static_cast<engine::Node*>(bubble_.get())}) {
    node->setVisible(!isPointer);
  }
  // The panel holds touches back on dimmed steps and on forced pointer steps, where the hole still
  // lets them reach the widget. On other pointer steps the whole game can be used.
  panel_->setTouchEnabled(!isPointer || step.force == 1);
  panel_->setTouchHole(isPointer ? std::optional(area) : std::nullopt);
  // Once for each new step: in every frame it would restart the sound and push the lock ahead for
  // ever. It precedes point, which needs the board's size.
  if (step_ != &step) {
    step_ = &step;
    begin();
  }
  if (isPointer) {
    point(area);
  } else {
    light(area);
  }
}

void GuideMask::begin() {
  constexpr double kLock = 0.5;
  constexpr float kWidest = 185;
  // For half a second taps are ignored, so the one that ended the last step doesn't skip this one
  // unread.
  lockedUntil_ = engine::deviceClock().steady() + kLock;
  if (step_->sound != "0") common_util::playSound(GuideConfig.sound(step_->id));
  changeString(*words_, step_->text);
  txt_->setString(step_->text);
  fitText(*txt_, kWidest);
  // Taken after the text has been fitted, as the board follows it: 150 by 40 gives a board of 180
  // by 60.
  const Size text = txt_->getContentSize();
  board_->setContentSize({text.width + 30, text.height + 20});
}

/// The pointer comes from the middle of the screen, or from the step's direction, and ends short of the
/// widget.
void GuideMask::point(const Rect& widget) {
  constexpr float kFar = 1000;
  constexpr float kShort = 160;
  constexpr float kDegree = std::numbers::pi_v<float> / 180;
  const Vec2 aim{widget.x + widget.width / 2, widget.y + widget.height / 2};
  const float from = static_cast<float>(step_->dir) * kDegree;
  // The angle runs counterclockwise from the right, so 90 starts 1000 above the middle of the
  // screen. 0 stands for the middle itself.
  const Vec2 away = Vec2{std::cos(from), std::sin(from)} * (step_->dir == 0 ? 0 : kFar);
  const Vec2 way = aim - display().center() - away;
  // With the widget right at the start there is no direction to take, so the pointer comes from
  // above.
  const float angle = std::abs(way.x) + std::abs(way.y) < 1 ? -90 * kDegree : std::atan2(way.y, way.x);
  const Vec2 place = aim - Vec2{std::cos(angle), std::sin(angle)} * kShort;
  pan_->setPosition(place);
  // Nodes turn clockwise and in degrees, the angle counterclockwise and in radians.
  dir_->setRotation(-angle / kDegree);
  const Size board = board_->getContentSize();
  // The screen has the last word, so near an edge the board may still cover the widget. The place
  // is subtracted because the board is a child of pan_.
  const Vec2 words = keepOnScreen(keepOff(widget, place, board), board) - place;
  board_->setPosition(words);
  txt_->setPosition(words);
}

void GuideMask::light(const Rect& widget) {
  const auto& given = step_->windows;
  // The step may give the hole's size itself: {200, 100} makes a hole of 200 by 100 and a frame of
  // 218 by 120. Otherwise the widget's size is used.
  const Size hole = given.size() == 2 ? Size{static_cast<float>(given[0]), static_cast<float>(given[1])}
                                      : Size{widget.width, widget.height};
  const Vec2 middle{widget.x + widget.width / 2, widget.y + widget.height / 2};
  hole_->setContentSize(hole);
  hole_->setPosition(middle);
  window_->setContentSize({hole.width + 18, hole.height + 20});
  window_->setPosition(middle);
  placeBubble(middle, hole.height);
}

/// Below a widget of the upper half, above one of the lower half.
void GuideMask::placeBubble(Vec2 middle, float height) {
  constexpr float kAway = 90;
  constexpr float kFromEdge = 30;
  const bool isBelow = middle.y > display().cy();
  // On a screen whose middle is at 600, a hole 100 high at 800 puts the bubble's middle at 660,
  // before it is kept on the screen.
  const float y = isBelow ? middle.y - kAway - height / 2 : middle.y + kAway + height / 2;
  bubble_->setPosition(keepOnScreen({display().cx(), y}, bubble_->getContentSize()));
  const float left = bubble_->getPositionX() - bubble_->getContentWidth() / 2;
  // The arrow follows the widget but stays 30 away from the bubble's ends.
  const float arrow = std::clamp(middle.x - left, kFromEdge, bubble_->getContentWidth() - kFromEdge);
  top_->setPositionX(arrow);
  bottom_->setPositionX(arrow);
  top_->setVisible(isBelow);
  bottom_->setVisible(!isBelow);
}

void GuideMask::onTap() {
  if (!step_ || step_->type == kPointer || engine::deviceClock().steady() < lockedUntil_) return;
  goOn();
}

/// A step that leads to another screen ends once that is in front. A widget that has come along with the
/// finger was dragged, not tapped.
void GuideMask::onTouched(const engine::Touch& touch) {
  constexpr float kStill = 10;
  // The listener outlives the showing of a step, hence the check that the mask is visible.
  if (!isShow() || !widget_ || step_->type != kPointer || !step_->next_view.empty()) return;
  if (!widget_->contains(touch.start) || !widget_->contains(touch.position)) return;
  if ((widget_->getWorldPosition() - touchedAt_).length() > kStill) return;
  goOn();
}

/// In the next frame: the widget hears of the touch first, and no tap here waits for the server.
void GuideMask::goOn() {
  // The number is copied, as step_ may have changed by then. nextGuide ignores a step that is no
  // longer under way, so two taps in one frame don't skip the one after.
  common_util::doSthNextFrame(
      {Game->opCom, [step = static_cast<int>(step_->id)] { Game->opCom->nextGuide(step); }});
}

static const ScreenEntry guideMaskEntry("ui.guide.operate.GuideMask", "GuideMask", [] {
  const auto mask = std::make_shared<GuideMask>();
  mask->addToScene(UIZorder::Highest);
  // Opened by itself, the mask aims at its own window; without this row it stays as the layout has
  // it.
  const auto* const step = GuideConfig.find(99903);
  if (step) mask->focusWidget(*step, engine::get<engine::Widget>(mask->getRoot(), "window"));
});
