/*
 * Composes small engine actions into the moves, fades and scalings that screens ask for, and
 * starts them on the given node. Methods that go through `runInstead` prepare the node and then
 * replace whatever it was running by one sequence, with the caller's callbacks set between the
 * steps. The others add their actions beside what already runs, and `createShake` only returns
 * one. No state is kept here between calls; a running animation lives in its actions.
 */
#include "lib/ActionEx.h"

#include <cmath>

#include "GameClass.h"
#include "engine/scene/Node.h"
#include "util/Shaders.h"
#include "util/effect_utils/NodeAction.h"

namespace action = engine::action;
using engine::ActionPtr;
using engine::Vec2;

static const GameModule actionExModule("lib.ActionEx", &GameClass::actionEx);

namespace {

// The caller has built the sequence by now, so positions read from the node while building are
// those from before the stop. Stopping first keeps old actions from pulling at the same position,
// opacity or scale as the new ones.
void runInstead(engine::Node& node, std::vector<ActionPtr> actions) {
  node.stopAllActions();
  node.runSeq(std::move(actions));
}

Vec2 placeOf(const engine::Node& node, const ActionEx::Float& params) {
  return {params.x.value_or(node.getPositionX()), params.y.value_or(node.getPositionY())};
}

// Expects a share from 0 to 1 and cuts the fraction off: 0.5 gives 127.5 and so 127.
int opacityOf(float share) { return static_cast<int>(share * 255); }

}  // namespace

// --- moving ---

void ActionEx::MoveTo(Node& node, double time, float x, float y, const Callback& callback) {
  node.runSeq({action::moveTo(time, {x, y}), action::call(callback)});
}

// With a `time` of 0.5 and a `delay_time` of 1, `endCallBack` runs after 0.5 seconds and
// `callBack` after 1.5.
void ActionEx::moveTo(Node& node, const Move& move) {
  node.setVisible(true);
  runInstead(node,
             {action::moveTo(move.time, {move.x, move.y}, move.isBounce ? action::bounceOut : nullptr),
              action::call(move.endCallBack), action::delay(move.delay_time), action::call(move.callBack)});
}

void ActionEx::delayToMove(Node& node, const Move& move) {
  node.runSeq({action::delay(move.delay_time), action::call(move.delay_func),
               action::moveTo(move.time, {move.x, move.y}), action::call(move.callBack)});
}

void ActionEx::moveToListFunc(Node& node, const std::vector<Stop>& move_to_list, double delay_time,
                              const Callback& callBack) {
  node.setVisible(true);
  std::vector<ActionPtr> way{action::delay(delay_time)};
  for (const Stop& stop : move_to_list) {
    // A missing coordinate is filled in now, from where the node stands before it sets out, not
    // from the stop before. For a node at (10, 20), a stop with only x 50 and then one with only y
    // 80 lead to (50, 20) and on to (10, 80).
    way.push_back(action::moveTo(
        stop.time, {stop.x.value_or(node.getPositionX()), stop.y.value_or(node.getPositionY())}));
    way.push_back(action::delay(stop.delay_time));
  }
  way.push_back(action::call(callBack));
  runInstead(node, std::move(way));
}

void ActionEx::floatingUpAndDown(Node& node, const Float& params) {
  // Taken once, so both ends stay fixed however long it floats: with y 100 and a range of 10 the
  // node goes between 110 and 90.
  const Vec2 place = placeOf(node, params);
  const auto drift = [&](float way) {
    return action::moveTo(params.time, place + Vec2{0, way}, action::easeIn(static_cast<float>(params.time)));
  };
  runInstead(node, {action::repeatForever(action::sequence({drift(params.range), drift(-params.range)}))});
}

void ActionEx::moveUpAndFadeOut(Node& node, const Float& params) {
  runInstead(node,
             {action::together({action::moveTo(params.time, placeOf(node, params) + Vec2{0, params.range}),
                                action::fadeOut(params.fade_time.value_or(params.time))}),
              action::removeSelf()});
}

// The opacity is set to 0 before the start so that the node doesn't flash up at full strength.
// `ori_x` moves only the start's x; the y it starts from is its own.
void ActionEx::moveToAndFadeIn(Node& node, const Arrival& params) {
  node.setVisible(true);
  node.setOpacity(0);
  if (params.ori_x) node.setPositionX(*params.ori_x);
  runInstead(node, {action::together({action::moveTo(params.time, {params.x, params.y},
                                                     params.isBounce ? action::bounceOut : nullptr),
                                      action::fadeIn(params.fade_time)}),
                    action::delay(params.delay_time), action::call(params.callBack)});
}

ActionPtr ActionEx::createShake(const Shake& params) {
  // The function copies `dir` because it is kept in the action, beyond the life of `params`.
  return decayingShake(params.count, params.range, params.dur, [dir = params.dir]() -> Vec2 {
    if (!dir) return anyDirection();
    return *dir == Dir::horizontal ? Vec2{1, 0} : Vec2{0, 1};
  });
}

// --- fading and growing ---

void ActionEx::fadeIn(Node& node, double time, const Callback& callBack) {
  node.setOpacity(0);
  runInstead(node, {action::fadeIn(time), action::call(callBack)});
}

void ActionEx::fadeOut(Node& node, double time, double delay_time, const Callback& callBack) {
  runInstead(node, {action::delay(delay_time), action::fadeOut(time), action::call(callBack)});
}

void ActionEx::fadeTo(Node& node, double fade_time, int endOpacity) {
  node.runAction(action::fadeTo(fade_time, endOpacity));
}

// With the default times one round takes 5 seconds: 0.5 to come, 2 to stay, 0.5 to go and 2
// hidden. The node is hidden again at the end of each round, so `begin` has to show it anew every
// time; a `beginCallback` takes over that duty.
void ActionEx::FadeInAndFadeOut(Node& node, const Blink& blink) {
  node.setVisible(false);
  node.setOpacity(0);
  const auto begin = [&node, show = blink.beginCallback] {
    if (show) {
      show(node);
    } else {
      node.setVisible(true);
    }
  };
  runInstead(node,
             {action::repeatForever(action::sequence(
                 {action::delay(blink.delay_time_3), action::call({&node, begin}), action::fadeIn(blink.time),
                  action::delay(blink.delay_time_1), action::fadeOut(blink.time), action::hide(),
                  action::delay(blink.delay_time_2), action::call(blink.callBack)}))});
}

// Each round ends on the opacity it began with, so the next one starts without a jump. The node
// stays visible throughout, even at opacity 0.
void ActionEx::FadeInAndFadeOut2(Node& node, const Blink& blink) {
  const int from = opacityOf(blink.fromOpacity);
  node.setVisible(true);
  node.setOpacity(from);
  runInstead(node,
             {action::repeatForever(action::sequence(
                 {action::delay(blink.delay_time_3), action::fadeTo(blink.time, opacityOf(blink.toOpacity)),
                  action::delay(blink.delay_time_1), action::fadeTo(blink.time, from),
                  action::delay(blink.delay_time_2), action::call(blink.callBack)}))});
}

void ActionEx::fadeInAndScale(Node& node, const Grow& params) {
  node.setVisible(true);
  node.setOpacity(0);
  runInstead(
      node,
      {action::together({action::fadeIn(params.fade_time), action::scaleTo(params.scale_time, params.scale)}),
       action::call(params.callBack)});
}

// The way back leads to `scaleTo`, not to the scale the node had before; a node that normally
// stands at 0.8 needs 0.8 there.
void ActionEx::scaleToAndRecover(Node& node, const Pulse& params) {
  runInstead(node, {action::scaleTo(params.time, params.scale), action::call(params.scale_callback),
                    action::delay(params.delay_time), action::scaleTo(params.time, params.scaleTo),
                    action::call(params.callBack)});
}

void ActionEx::scaleListFunc(Node& node, const std::vector<Scale>& scale_list, double delay_time,
                             const Callback& callBack) {
  // The scales follow one another in the order of the list; an empty list leaves just the delay
  // and the callback.
  std::vector<ActionPtr> steps{action::delay(delay_time)};
  for (const Scale& step : scale_list) steps.push_back(action::scaleTo(step.time, step.scale));
  steps.push_back(action::call(callBack));
  runInstead(node, std::move(steps));
}

void ActionEx::changeBrightColor(Node& node, const Light& light) {
  const auto shine = [light](Node&) -> action::Progress {
    return [light](Node& lit, float progress) {
      const float value = std::lerp(light.from, light.to, progress);
      const float alpha = std::lerp(light.fromAlpha, light.toAlpha, progress);
      // The last progress, 1, takes the shader off again instead of drawing the end value. Before
      // that, going from 0 to 0.4 adds 0.2 to each colour at half time.
      lit.setShader(progress < 1 ? ColorAdditionalProgram({value, value, value, alpha}) : nullptr);
    };
  };
  node.runAction(action::tween(light.duration, shine));
}
