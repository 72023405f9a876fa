/*
 * Effects on single widgets: counting labels, filling bars, shaking, recolouring, lighting figures
 * and dimming the scene around a widget. The functions hold no state of their own; what must last
 * between calls lies in the node tree, as extra data on a label or as children with fixed names. A
 * later call finds those again and carries on from them, which is how a new count takes over from
 * a running one and how the scene keeps a single cover.
 */
#include "ui/common/WidgetEffects.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/NumberedRow.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"
#include "util/common_util/Numbers.h"

namespace action = engine::action;

namespace {

// Later calls find what an earlier one left by these names, so a layout must not use them for
// nodes of its own.
constexpr const char* kCounter = "__counter";
constexpr const char* kShownNumber = "__number";
constexpr const char* kCover = "__hollow__";

/// The node on which a label's count runs, so that its other actions go on when the count stops.
engine::Node& counterOf(engine::Text& label) {
  if (engine::Node* counter = label.getChildByName(kCounter)) return *counter;
  const auto counter = std::make_shared<engine::Node>();
  counter->setName(kCounter);
  label.addChild(counter);
  return *counter;
}

void showNumber(engine::Text& label, std::int64_t number) {
  // The exact number is kept beside the text, because the next count starts from it and the
  // formatted string may not give it back.
  label.setExData(kShownNumber, number);
  label.setString(common_util::getShortString(number));
}

engine::Panel& coverOf(engine::Scene& scene, int zorder) {
  // A cover that is already there keeps its place; the z order counts only for a new one.
  if (auto* cover = engine::find<engine::Panel>(scene, kCover)) return *cover;
  const auto cover = std::make_shared<engine::Panel>();
  cover->setName(kCover);
  cover->setContentSize(scene.getContentSize());
  scene.addChild(cover, zorder);
  return *cover;
}

}  // namespace

void delayButtonTouch(engine::Widget& widget, double seconds) {
  widget.setTouchEnabled(false);
  // Touches are switched on afterwards however they stood before, so this suits widgets that
  // normally take them.
  widget.doSthDelay({&widget, [&widget] { widget.setTouchEnabled(true); }}, seconds);
}

void scrollToNum(engine::Text& label, std::int64_t target, double duration, double delay, std::int64_t step) {
  constexpr double kTick = 0.05;
  engine::Node& counter = counterOf(label);
  // Ends a count that is under way; the number it last showed becomes the start of this one.
  counter.stopAllActions();
  const std::int64_t shown = label.getExData(kShownNumber).toInt();
  // Without a duration the target stands there at once, with no delay.
  showNumber(label, duration > 0 ? shown : target);
  if (shown == target || duration <= 0) return;
  // One tick each 0.05 seconds, rounded up, so that even the shortest duration gets a tick.
  const int ticks = static_cast<int>(std::ceil(duration / kTick));
  auto increment = static_cast<std::int64_t>(std::ceil(static_cast<double>(target - shown) / ticks));
  // Rounds the increment down to a multiple of the step. From 0 to 100 in 0.5 seconds there are 10
  // ticks of 10; a step of 4 makes them 8.
  if (step > 0)
    increment =
        static_cast<std::int64_t>(std::floor(static_cast<double>(increment) / static_cast<double>(step))) *
        step;
  const auto count = [&label, target, increment, left = ticks]() mutable {
    // The last tick sets the target itself and so makes up for the rounding: in the example with
    // step 4, nine ticks reach 72 and the tenth shows 100.
    showNumber(label, --left > 0 ? label.getExData(kShownNumber).toInt() + increment : target);
  };
  counter.runSeq(
      {action::delay(std::max(delay, 0.0)),
       action::repeat(ticks, action::sequence({action::delay(kTick), action::call({&label, count})}))});
}

void handleProgress(engine::LoadingBar& bar, double value, double greatest, const ProgressOptions& options) {
  // Capping comes first, so the picture, the words and the fill all use the same value.
  if (!options.bOver) value = std::min(value, greatest);
  if (!options.path.empty() && value >= greatest) bar.loadTexture(options.path);
  if (auto* text = engine::find<engine::Text>(bar, "txt")) {
    text->setString(engine::Value(value).print() + "/" + engine::Value(greatest).print());
  }
  // A greatest value of zero or less gives an empty bar instead of a division by zero.
  bar.setPercent(greatest > 0 ? static_cast<float>(value * 100 / greatest) : 0);
}

void setProgress(engine::LoadingBar& bar, double current, double total, bool allowOver) {
  handleProgress(bar, current, total);
  auto* group = engine::findNode(bar, "group");
  // `allowOver` limits only the numbered row; the words in "txt" may still exceed the total.
  if (group) handleNumerator(*group, allowOver ? current : std::min(current, total), total);
}

void updateMultiProgress(engine::Node& panel, std::int64_t value, std::int64_t total,
                         const LayerLooks& looks) {
  if (looks.pictures.empty()) return;
  // Division rounded up, for a part above zero: 250 by 100 gives 3.
  const auto divideUp = [](std::int64_t whole, std::int64_t part) { return (whole + part - 1) / part; };
  const std::int64_t layers =
      divideUp(std::max<std::int64_t>(total, 1), std::max<std::int64_t>(looks.limit, 1));
  // Shares the total evenly among the layers. A total of 250 with a limit of 100 makes 3 layers of
  // 84 each, not two full ones and a half.
  const std::int64_t capacity = divideUp(std::max<std::int64_t>(total, 1), layers);
  value = std::max<std::int64_t>(value, 0);
  // With 84 to a layer, a value of 100 lies in layer 2 and fills 16/84 of its width. Zero still
  // counts as layer 1, with no width.
  const std::int64_t layer = std::max<std::int64_t>(divideUp(value, capacity), 1);
  const auto pictureOf = [&looks](std::int64_t number) {
    // The lowest layer has its own picture; those above take theirs from the list, which starts
    // over when it runs out.
    return number == 1 ? looks.first
                       : looks.pictures[static_cast<std::size_t>(number - 1) % looks.pictures.size()];
  };
  const float width =
      looks.width * static_cast<float>(value - (layer - 1) * capacity) / static_cast<float>(capacity);

  auto& lower = engine::get<engine::ImageView>(panel, "imgProgress1");
  auto& upper = engine::get<engine::ImageView>(panel, "imgProgress2");
  upper.setVisible(layer > 1);
  lower.loadTexture(pictureOf(std::max<std::int64_t>(layer - 1, 1)));
  // On the last layer the lower bar itself shrinks and the upper one is hidden; before that it
  // stays full behind the upper one.
  lower.setContentWidth(layer > 1 ? looks.width : width);
  upper.loadTexture(pictureOf(layer));
  upper.setContentWidth(width);
}

void sideScrollBar(engine::ScrollView& view, float corner, float width, std::optional<float> side) {
  if (view.isScrollBarEnabled()) view.setScrollBarPlace(width, side.value_or(width / 2), corner);
}

void setShake(engine::Node& node, bool on, double pause) {
  // Stops every action on the node, not just an earlier shake, so a node with other motions needs
  // a parent or child to shake instead.
  node.stopAllActions();
  if (!on) {
    // The shake may have been stopped at a slant.
    node.setRotation(0);
    return;
  }
  std::vector<engine::ActionPtr> shake{action::delay(0.5)};
  for (const float degrees : {-5.0F, 5.0F, -5.0F, 5.0F, 0.0F})
    shake.push_back(action::rotateTo(0.1, degrees));
  shake.push_back(action::delay(pause));
  node.runAction(action::repeatForever(action::sequence(std::move(shake))));
}

void swing(engine::Node& node) {
  constexpr float kAngle = 15;
  constexpr double kPause = 2;
  std::vector<engine::ActionPtr> steps{action::rotateTo(0.1, kAngle)};
  // The middle turns cover 30 degrees in 0.2 seconds and the outer ones 15 in 0.1, so the speed
  // stays even. A round with its pause lasts 2.8 seconds.
  for (const float angle : {-kAngle, kAngle, -kAngle}) steps.push_back(action::rotateTo(0.2, angle));
  steps.insert(steps.end(), {action::rotateTo(0.1, 0), action::delay(kPause)});
  node.runAction(action::repeatForever(action::sequence(std::move(steps))));
}

void setTextColor(engine::Text& label, std::optional<engine::Color> color,
                  std::optional<engine::Color> outline, std::optional<float> width) {
  label.changeLabel([&](engine::Label& letters) {
    if (color) letters.setTextColor(*color);
    const float size = width.value_or(letters.getOutlineWidth());
    // An outline is set only if its width is above zero, be it the given one or the one the label
    // has.
    if (outline && size > 0) letters.setOutline(*outline, size);
  });
}

void setTFPlaceColor(engine::TextField& field, engine::Color color) { field.setPlaceHolderColor(color); }

void setBtnSpineClickHandle(engine::Widget& button, Actor& figure, const engine::Callback& onClick) {
  const auto light = [&figure](float amount) {
    return engine::Callback{&figure, [&figure, amount] {
                              figure.look().setBrightColorShader(BrightColor{amount, amount, amount, 1});
                            }};
  };
  const auto click = [dark = light(0), onClick] {
    // The light goes out first, since `onClick` is the caller's code and may take the figure away.
    dark();
    onClick();
  };
  bindClickFunc(button, {&button, click}, {.touchBegan = light(0.3F), .touchCancel = light(0)});
}

void addTouchEffect(engine::Widget& widget) {
  auto* panel = engine::find<engine::Node>(widget, "effPanel");
  if (!panel) return;
  const auto light =
      std::make_shared<Actor>("gameres/general/effect/zhujiemian/juguangdeng/zhujiemian_juguangdeng",
                              Actor::Params{.ani = "animation"});
  light->setName("eff");
  light->setVisible(false);
  panel->addChild(light);
}

void addHollowCover(const engine::Widget& widget, const HollowCover& options) {
  const auto scene = engine::director().getRunningScene();
  if (!scene) return;
  engine::Panel& cover = coverOf(*scene, options.zorder);
  // Empties a cover that is used again, so that only the latest widget's copy shows.
  cover.removeAllChildren();
  cover.setBackground({0, 0, 0}, options.grayOpacity);
  cover.setTouchEnabled(options.touchEnabled);
  cover.setTouchFunction(options.onTouch);
  const auto shown = engine::copyOf(widget);
  shown->setPosition(widget.getPosition());
  cover.addChild(shown);
  if (!options.ripple) return;
  const float x = shown->getScaleX();
  const float y = shown->getScaleY();
  // Scales relative to the copy's own size, so a mirrored or resized widget pulses without
  // changing its form.
  shown->runAction(action::repeatForever(
      action::sequence({action::scaleTo(0.2, x * 1.05F, y * 1.05F), action::scaleTo(0.1, x, y)})));
}

void removeHollowCover() {
  const auto scene = engine::director().getRunningScene();
  if (auto* cover = scene ? engine::find<engine::Panel>(*scene, kCover) : nullptr) cover->removeSelf();
}
